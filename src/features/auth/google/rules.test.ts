import { expect, test } from 'vitest';
import { buildMobileAppRedirect, matchesStoredRequest, parseOAuthCallbackUrl } from './rules';

const state = `m${'0a'.repeat(32)}`;
const idToken = 'aaa.bbb.ccc';

test.each([
  [{ state, id_token: idToken }, `dedevav://auth-callback?state=${state}&id_token=aaa.bbb.ccc`],
  [{ state, error: 'access_denied' }, `dedevav://auth-callback?state=${state}&error=access_denied`],
  [{ state: state.toUpperCase(), id_token: idToken }, null],
  [{ state: state.slice(1), id_token: idToken }, null],
  [{ state }, null],
  [{ state, id_token: 'aaa.bbb' }, null],
  [{ state, id_token: `aaa.bbb.${'c'.repeat(8185)}` }, null],
  [{ state, error: 'Denied1' }, null],
  [{ state, id_token: idToken, error: '' }, null],
])('the form %o leads to %s', (form, link) => {
  expect(buildMobileAppRedirect(new URLSearchParams(form as Record<string, string>))).toBe(link);
});

test.each([
  [0, true],
  [600_000, true],
  [600_001, false],
  [-1, false],
])('a reply %i ms after its request counts: %s', (age, counts) => {
  const stored = { state, nonce: 'n', createdAt: 1000 };
  expect(matchesStoredRequest({ state, idToken, error: null }, stored, 1000 + age)).toBe(counts);
});

test.each([
  ['dedevav://auth-callback?code=a#code=b', { code: 'a' }],
  ['dedevav://auth-callback#code=b', { code: 'b' }],
  ['dedevav://auth-callback?code=a&code=b', { code: 'a' }],
  [
    'dedevav://auth-callback?error=server_error&error_description=Trop+tard',
    { error: 'server_error', errorDescription: 'Trop tard' },
  ],
])('%s is read', (url, reply) => {
  expect(parseOAuthCallbackUrl(url)).toEqual({
    code: undefined,
    error: undefined,
    errorDescription: undefined,
    ...reply,
  });
});
