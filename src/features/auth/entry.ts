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

/** Makes the account, or finds that there is one or that its code has been sent a moment ago. */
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
  // Whose address has an account gets the same answer, and no code.
  if (reply.data.user?.identities?.length !== 0) markSignupCodeSent(email);
}

/** Sends a code to an account's own address: it proves that this is still read, and confirms a new account. */
export async function requestOwnCode(email: string, captchaToken: string | undefined) {
  const { error } = await supabase.auth.signInWithOtp({
    email,
    options: { shouldCreateUser: false, captchaToken },
  });
  if (error) throw error;
}

/**
 * Sends the code of a new account again. The service's own resending sends nothing to whose first code was taken,
 * though its answer got lost.
 */
export async function resendSignupCode(
  email: string,
  captchaToken: string | undefined,
): Promise<void> {
  await requestOwnCode(email, captchaToken);
  markSignupCodeSent(email);
}

/** Sends the code that is missing still. The code screen offers another when this fails. */
export async function ensureSignupCode(
  email: string,
  nextToken: () => Promise<string | undefined>,
): Promise<void> {
  if (signupCodeIsOnItsWay(email)) return;
  await resendSignupCode(email, await nextToken()).catch(() => undefined);
}
