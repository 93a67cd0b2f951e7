/*
 * Checks the wait between two codes with the clock held still, from stored times that are missing,
 * unreadable, past or in the future. It also checks that an ordinary code is not mistaken for a
 * sign-up code.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { storage } from '#/platform/storage';
import { getRemainingCooldownSeconds, markOtpJustSent } from './otp-cooldown';
import { markSignupCodeSent, signupCodeIsOnItsWay } from './signup-code';

const NOW = 1_800_000_000_000;
afterEach(() => vi.useRealTimers());

// Part seconds round up: 59,200 ms after sending, 0.8 s remain and count as 1. A time one hour
// ahead is capped at 60.
test.each([
  [null, 0],
  ['', 0],
  ['hier', 0],
  [String(NOW - 500), 60],
  [String(NOW - 59_200), 1],
  [String(NOW - 60_000), 0],
  [String(NOW + 3_600_000), 60],
])('a code sent at %s leaves %i s to wait', async (stored, seconds) => {
  vi.useFakeTimers({ now: NOW });
  if (stored === null) await storage.removeItem('dedevav:otpCooldown:awa@x.io');
  else await storage.setItem('dedevav:otpCooldown:awa@x.io', stored);
  expect(await getRemainingCooldownSeconds('awa@x.io')).toBe(seconds);
});

test('only a code for a new account stands for one', () => {
  vi.useFakeTimers({ now: NOW });
  markOtpJustSent('nia@x.io');
  expect(signupCodeIsOnItsWay('nia@x.io')).toBe(false);
  markSignupCodeSent('nia@x.io');
  expect(signupCodeIsOnItsWay('nia@x.io')).toBe(true);
  // At exactly 60 seconds the code no longer counts as on its way.
  vi.advanceTimersByTime(60_000);
  expect(signupCodeIsOnItsWay('nia@x.io')).toBe(false);
});
