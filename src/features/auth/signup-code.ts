import { markOtpJustSent, OTP_COOLDOWN_SECONDS } from './otp-cooldown';

interface SignupEntries {
  password: string;
  /** Missing when somebody came from the sign-in form, which asks for no number. */
  phone?: string;
}

const entries = new Map<string, SignupEntries>();
const requested = new Map<string, number>();

export const emailKey = (typed: string): string => typed.trim().toLowerCase();

/**
 * Keeps what was typed for a new account until its code is confirmed: an address that was signed up
 * before and never confirmed still has the password and number of that first time. In memory only.
 */
export function rememberSignup(email: string, typed: SignupEntries): void {
  entries.set(emailKey(email), typed);
}

export const signupOf = (email: string): SignupEntries | null =>
  entries.get(emailKey(email)) ?? null;

/** What was remembered, once. */
export function takeSignup(email: string): SignupEntries | null {
  const typed = signupOf(email);
  entries.delete(emailKey(email));
  return typed;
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
