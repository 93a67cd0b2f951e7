import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { googleIdToken } from '../../../../local/auth/google-stand-in.ts';
import { clientOf } from '../../../../tests/backend.ts';
import { testBackend } from '../../../../tests/test-backend.ts';
import { buildMobileAppRedirect } from './rules';

/*
 * The phone's way: Google's page posts an ID token to the site, which sends the browser into the
 * app. Only the browser is played here.
 */

const CLIENT = 'local-google-client';
const AWA = { email: 'awa@example.com', name: 'Awa' };
const client = vi.hoisted(() => ({ supabase: {} }));
const browser = vi.hoisted(() => ({ open: vi.fn() }));
vi.mock('#/core/client', () => client);
vi.mock('#/platform/sign-in-page', () => ({
  opensAppLinks: true,
  callbackAddress: () => 'dedevav://auth-callback',
  openSignInPage: browser.open,
}));
vi.mock('./random', async () => {
  const { createHash, randomBytes } = await import('node:crypto');
  return {
    randomHex: () => randomBytes(32).toString('hex'),
    sha256Hex: async (text: string) => createHash('sha256').update(text).digest('hex'),
  };
});

const backend = await testBackend();
let google: typeof import('./sign-in');
let rules: typeof import('./rules');

beforeAll(async () => {
  vi.stubGlobal('dedevavConfig', { publicOrigin: 'https://app.test/', googleClientId: CLIENT });
  client.supabase = clientOf(backend);
  google = await import('./sign-in');
  rules = await import('./rules');
});
beforeEach(() => {
  browser.open.mockReset();
});

/** Where the browser ends after Google's page was answered. */
function answer(page: string, change: Record<string, string> = {}): string {
  const asked = new URL(page).searchParams;
  const token = googleIdToken(AWA, CLIENT, Date.now(), asked.get('nonce')!);
  const form = new URLSearchParams({ state: asked.get('state')!, id_token: token, ...change });
  if (change.error) form.delete('id_token');
  return buildMobileAppRedirect(form)!;
}

test('one reply that arrives twice signs in once, and leads on', async () => {
  let twin: Promise<unknown> | undefined;
  browser.open.mockImplementation(async (page: string) => {
    expect(new URL(page).searchParams.get('redirect_uri')).toBe(
      'https://app.test/auth/google-mobile',
    );
    const link = answer(page);
    twin = google.completeMobileIdTokenSignIn(rules.parseMobileIdTokenCallbackUrl(link));
    return link;
  });
  const result = await google.startGoogleSignIn('/cart');
  expect(result).toMatchObject({ status: 'success', returnTo: '/cart' });
  expect(await twin).toBe(result);
  expect(await google.startGoogleSignIn('//evil.test')).not.toHaveProperty('returnTo');
});

test('a browser closed after the link had opened the app still signs in', async () => {
  browser.open.mockImplementation(async (page: string) => {
    void google.completeMobileIdTokenSignIn(rules.parseMobileIdTokenCallbackUrl(answer(page)));
    return null;
  });
  expect(await google.startGoogleSignIn(undefined)).toMatchObject({ status: 'success' });
  browser.open.mockResolvedValue(null);
  expect(await google.startGoogleSignIn(undefined)).toEqual({ status: 'cancelled' });
});

test('a refusal cancels, and a reply to another request fails', async () => {
  browser.open.mockImplementation(async (page) => answer(page, { error: 'access_denied' }));
  expect(await google.startGoogleSignIn(undefined)).toEqual({ status: 'cancelled' });
  browser.open.mockImplementation(async (page) => answer(page, { state: `m${'0'.repeat(64)}` }));
  expect(await google.startGoogleSignIn(undefined)).toEqual({
    status: 'error',
    message: 'invalid_code',
  });
});

test.each([
  [{}, 'missing_code'],
  [{ code: 'x'.repeat(513) }, 'invalid_code'],
  [{ error: 'access_denied', errorDescription: 'ERR-AUTH-012: refusé' }, 'ERR-AUTH-012'],
  [{ error: 'server_error', errorDescription: 'Database error saving new user' }, 'Database error'],
])('the reply %o fails', async (callback, message) => {
  const result = await google.completeOAuthExchange(callback);
  expect(result).toEqual({ status: 'error', message: expect.stringContaining(message) });
});
