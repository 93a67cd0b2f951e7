import type { Session } from '@supabase/supabase-js';
import { supabase } from '#/core/client';
import { classifySupabaseError, unwrap } from '#/core/errors';
import { markSignupCodeSent, signupCodeIsOnItsWay } from './signup-code';

/** "no-match": no account has this address and password. "unconfirmed": its code is still due. */
export async function signInWithPassword(
  email: string,
  password: string,
  captchaToken: string | undefined,
): Promise<Session | 'no-match' | 'unconfirmed'> {
  const reply = await supabase.auth.signInWithPassword({
    email,
    password,
    options: { captchaToken },
  });
  if (/email not confirmed/i.test(reply.error?.message ?? '')) return 'unconfirmed';
  if (classifySupabaseError(reply.error?.message) === 'wrongPassword') return 'no-match';
  return unwrap(reply).session;
}

/** Makes the account, or finds that its code has been sent a moment ago. */
export async function createAccount(
  account: { email: string; password: string; phone: string },
  captchaToken: string | undefined,
): Promise<void> {
  const { email, password, phone } = account;
  const reply = await supabase.auth.signUp({
    email,
    password,
    options: { data: { terms_accepted: true, declared_phone: phone }, captchaToken },
  });
  // Other limits mean that nothing was sent, and perhaps that no account was made.
  const justSent = /you can only request this after/i.test(reply.error?.message ?? '');
  if (!justSent) unwrap(reply);
  markSignupCodeSent(email);
}

export async function resendSignupCode(
  email: string,
  captchaToken: string | undefined,
): Promise<void> {
  const { error } = await supabase.auth.resend({
    type: 'signup',
    email,
    options: { captchaToken },
  });
  if (error) throw error;
  markSignupCodeSent(email);
}

/** Sends the code that a sign-in found missing. The code screen offers another when this fails. */
export async function ensureSignupCode(
  email: string,
  nextToken: () => Promise<string | undefined>,
): Promise<void> {
  if (signupCodeIsOnItsWay(email)) return;
  await resendSignupCode(email, await nextToken()).catch(() => undefined);
}
