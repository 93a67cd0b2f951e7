import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import * as recovery from './recovery-proof';

const NOW = 1_800_000_000;
const token = (claims: unknown) =>
  `head.${Buffer.from(JSON.stringify(claims)).toString('base64url')}.sign`;
const sessionOf = (id: string, methods: unknown) => ({
  user: { id },
  access_token: token({ amr: methods, iat: NOW }),
});

beforeEach(() => {
  vi.useFakeTimers({ now: NOW * 1000 });
});
afterEach(() => {
  vi.useRealTimers();
  recovery.clearPasswordRecovery();
});

test.each([
  [200, true],
  [400, false],
  [-900, true],
  [-901, false],
])('a code entered %i s from now proves: %s', (offset, proves) => {
  const amr = [
    { method: 'password', timestamp: NOW },
    null,
    { method: 'otp', timestamp: NOW + offset },
  ];
  expect(recovery.hasRecentEmailCodeProof(token({ amr }), NOW)).toBe(proves);
});

test('the proof is of one person, on this device, for a while', () => {
  const byCode = [{ method: 'otp', timestamp: NOW }];
  const awa = sessionOf('awa', byCode);
  expect(recovery.hasFreshRecoveryProof(awa)).toBe(false);
  recovery.markPasswordRecoveryVerified('awa');
  expect(recovery.hasFreshRecoveryProof(awa)).toBe(true);
  expect(recovery.hasFreshRecoveryProof(null)).toBe(false);
  expect(recovery.hasFreshRecoveryProof(sessionOf('nia', byCode))).toBe(false);
  const byPassword = [{ method: 'password', timestamp: NOW }];
  expect(recovery.hasFreshRecoveryProof(sessionOf('awa', byPassword))).toBe(false);
  vi.advanceTimersByTime(900_001);
  const later = [{ method: 'otp', timestamp: NOW + 900 }];
  expect(recovery.hasFreshRecoveryProof(sessionOf('awa', later))).toBe(false);
});

test.each([15 * 60, -5 * 60 - 1])(
  'a device whose clock is %i s off may choose a new password',
  (off) => {
    vi.setSystemTime((NOW + off) * 1000);
    recovery.markPasswordRecoveryVerified('awa');
    const awa = sessionOf('awa', [{ method: 'otp', timestamp: NOW }]);
    expect(recovery.hasFreshRecoveryProof(awa)).toBe(true);
  },
);

test('claims are read whatever the alphabet, and never from a broken token', () => {
  const claims = { name: 'Zoé ???>>> 😀' };
  const payload = Buffer.from(JSON.stringify(claims)).toString('base64');
  expect(payload).toMatch(/[+/]/);
  expect(recovery.readJwtClaims(`a.${payload}.c`)).toEqual(claims);
  expect(recovery.readJwtClaims(token(claims))).toEqual(claims);
  const text = (value: string | Buffer) => Buffer.from(value).toString('base64url');
  const broken = ['', 'a.b', 'a..c', 'a.!.c', `a.${text(Buffer.from([0x22, 0xff, 0x22]))}.c`];
  for (const bad of [...broken, `a.${text('"text"')}.c`, `a.${text('null')}.c`, undefined]) {
    expect(recovery.readJwtClaims(bad), bad).toBeNull();
  }
});
