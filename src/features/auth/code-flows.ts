import type { Session } from '@supabase/supabase-js';
import { supabase } from '#/core/client';
import { classifySupabaseError, isAnswerLost, unwrap } from '#/core/errors';
import { useSessionStore } from '#/core/session';
import type { CaptchaHandle } from './captcha/use-captcha';
import { signInWithPassword } from './entry';
import { markPasswordRecoveryVerified } from './recovery-proof';
import { reloadSignInDetails } from './sign-in-details';
import { emailKey, signupOf, takeSignup } from './signup-code';

/** What each code is for, and what the authentication service calls it. */
const FLOWS = {
  // A later code may be one to sign in by: the first was taken, and only its answer lost.
  email_signup: { type: 'email' },
  email_recheck: { type: 'email', ownAccount: true },
  device_reverify: { type: 'email', ownAccount: true },
  password_recovery: { type: 'recovery', ownAccount: true },
  email_change: { type: 'email_change' },
  phone_change: { type: 'phone_change' },
} as const satisfies Record<string, { type: string; ownAccount?: boolean }>;

export type OtpFlowType = keyof typeof FLOWS;

export function otpFlowOf(type: string | undefined): OtpFlowType {
  if (!type) return 'email_recheck';
  return Object.hasOwn(FLOWS, type) ? (type as OtpFlowType) : 'phone_change';
}

/**
 * Signs in the account that the code belongs to. A code of another account than the signed-in one
 * is refused where it would move somebody, unseen, into that other account.
 */
export async function verifyCode(
  flow: OtpFlowType,
  sentTo: string,
  token: string,
  captcha: Pick<CaptchaHandle, 'ready' | 'consume'>,
): Promise<Session | 'incorrectCode' | 'otherAccountCode'> {
  const rule = FLOWS[flow];
  const { data } = await supabase.auth.getSession();
  const isOwn = data.session && emailKey(data.session.user.email ?? '') === emailKey(sentTo);
  // Spent before the app was closed or loaded again: it only has to go on. A new token tells how long ago that was,
  // for a password is only taken soon after.
  if (isOwn && flow === 'email_signup') {
    return unwrap(await supabase.auth.refreshSession()).session ?? data.session;
  }
  const user = 'ownAccount' in rule ? data.session?.user : undefined;
  if (user && !isOwn) return 'otherAccountCode';
  const reply = await supabase.auth.verifyOtp(
    rule.type === 'phone_change'
      ? { phone: sentTo, token, type: rule.type }
      : { email: sentTo, token, type: rule.type },
  );
  // Neither a lost connection nor a busy service says anything about the code.
  if (reply.error?.status === 429 || isAnswerLost(reply.error)) throw reply.error;
  const session = reply.data.session ?? (await sessionIfDone(flow, sentTo, captcha));
  if (!session) return 'incorrectCode';
  if (user && user.id !== session.user.id) {
    await useSessionStore.getState().signOut();
    return 'otherAccountCode';
  }
  return session;
}

/**
 * A code is refused, too, once it has done its work: when its answer got lost on the way, or it was sent twice. What
 * it was for then tells.
 */
async function sessionIfDone(
  flow: OtpFlowType,
  sentTo: string,
  captcha: Pick<CaptchaHandle, 'ready' | 'consume'>,
): Promise<Session | null> {
  try {
    if (flow === 'email_signup') {
      const typed = signupOf(sentTo);
      if (!typed || !captcha.ready) return null;
      const reply = await signInWithPassword(sentTo, typed.password, captcha.consume());
      return typeof reply === 'string' ? null : reply;
    }
    if (flow !== 'email_change' && flow !== 'phone_change') return null;
    const { user } = unwrap(await supabase.auth.getUser());
    const isDone =
      flow === 'email_change'
        ? emailKey(user.email ?? '') === emailKey(sentTo)
        : user.phone === sentTo.replace('+', '');
    // This device's session still has the former address.
    return isDone ? unwrap(await supabase.auth.refreshSession()).session : null;
  } catch (error) {
    if (isAnswerLost(error)) throw error;
    return null;
  }
}

const AFTER = {
  // The code itself has confirmed the address.
  email_signup: null,
  email_recheck: 'confirm_email_liveness',
  device_reverify: 'confirm_device_reverification',
  password_recovery: null,
  email_change: 'sync_account_identity',
  phone_change: 'sync_account_identity',
} as const satisfies Record<OtpFlowType, string | null>;

/**
 * What an accepted code brings about, and whether a password has to be chosen next. May be repeated: the code
 * itself is spent by then.
 */
export async function finishFlow(
  flow: OtpFlowType,
  sentTo: string,
  { user }: Session,
): Promise<boolean> {
  const procedure = AFTER[flow];
  if (procedure) unwrap(await supabase.rpc(procedure));
  if (procedure === 'sync_account_identity') reloadSignInDetails();
  if (flow === 'email_signup') await applySignup(sentTo);
  const choosesPassword =
    flow === 'password_recovery' || (flow === 'email_signup' && (await lacksPassword(user.id)));
  if (choosesPassword) markPasswordRecoveryVerified(user.id);
  return choosesPassword;
}

/** A later code than the first leaves none, where the app no longer knows what was typed. */
async function lacksPassword(accountId: string): Promise<boolean> {
  const account = supabase.from('accounts').select('has_password').eq('id', accountId).single();
  return !unwrap(await account).has_password;
}

/** Failures stay silent: the account is made, and the next screens ask for a missing number or password. */
async function applySignup(email: string) {
  const typed = takeSignup(email);
  if (!typed) return;
  if (typed.phone) {
    const declared = { p_declared_phone: typed.phone, p_terms_accepted: true };
    await supabase.rpc('declare_at_sign_up', declared);
  }
  const choosePassword = () => supabase.auth.updateUser({ password: typed.password });
  let { error } = await choosePassword();
  if (error && !['samePassword', 'network'].includes(classifySupabaseError(String(error)))) {
    // Whoever forgot that they had an account may have old sessions, beside which the database takes no new password.
    await supabase.auth.signOut({ scope: 'others' });
    ({ error } = await choosePassword());
  }
  if (!error) await supabase.rpc('mark_password_set');
}
