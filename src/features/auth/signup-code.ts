import { markOtpJustSent, OTP_COOLDOWN_SECONDS } from './otp-cooldown';

const passwords = new Map<string, string>();
const requested = new Map<string, number>();

export const emailKey = (typed: string): string => typed.trim().toLowerCase();

/**
 * Keeps a new account's password until its code is confirmed: an address that was signed up before
 * and never confirmed still has the password of that first time. In memory only.
 */
export function rememberSignupPassword(email: string, password: string): void {
  passwords.set(emailKey(email), password);
}

/** The remembered password, once. */
export function takeSignupPassword(email: string): string | null {
  const key = emailKey(email);
  const password = passwords.get(key) ?? null;
  passwords.delete(key);
  return password;
}

export function markSignupCodeSent(email: string): void {
  requested.set(email, Date.now());
  markOtpJustSent(email);
}

/**
 * Whether a code that confirms a new account has just gone out. The stored cooldown cannot tell:
 * codes for a forgotten password count in it, too.
 */
export function signupCodeIsOnItsWay(email: string): boolean {
  return Date.now() - (requested.get(email) ?? 0) < OTP_COOLDOWN_SECONDS * 1000;
}
