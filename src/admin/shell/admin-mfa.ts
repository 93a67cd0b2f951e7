import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { decodeSvgDataUri } from './svg-data-uri';

/** The person's authenticator apps. */
export async function loadMfaFactors() {
  const { all } = unwrap(await supabase.auth.mfa.listFactors());
  const factors = all.filter((factor) => factor.factor_type === 'totp');
  const verified = factors.find((factor) => factor.status === 'verified');
  const others = factors.filter((factor) => factor.status !== 'verified');
  return {
    verifiedFactorId: verified?.id ?? null,
    unverifiedFactorIds: others.map(({ id }) => id),
  };
}

export async function removeUnverifiedFactors(ids: string[]): Promise<void> {
  for (const factorId of ids) unwrap(await supabase.auth.mfa.unenroll({ factorId }));
}

export interface Enrolment {
  factorId: string;
  /** What the authenticator app scans; null if it can't be drawn. */
  qrSvg: string | null;
  /** The same, to be typed. */
  secret: string;
}

/** The backend takes an authenticator only under the name that it gives to who has just entered the e-mailed code. */
export async function enrollTotp(): Promise<Enrolment> {
  const friendlyName = unwrap(await supabase.rpc('begin_admin_mfa_enrollment'));
  const { id, totp } = unwrap(await supabase.auth.mfa.enroll({ factorType: 'totp', friendlyName }));
  return { factorId: id, qrSvg: decodeSvgDataUri(totp.qr_code), secret: totp.secret };
}

/** Raises the session to the second level. */
export async function verifyTotpCode(factorId: string, code: string): Promise<void> {
  unwrap(await supabase.auth.mfa.challengeAndVerify({ factorId, code }));
}

/**
 * Has the authenticator count for staff, which takes a session that began with a code sent by e-mail.
 * Changes nothing for one that counts already.
 */
export async function recordAdminMfaEnrollment(factorId: string): Promise<void> {
  unwrap(await supabase.rpc('record_admin_mfa_enrollment', { p_factor_id: factorId }));
}

export async function confirmPassword(email: string, password: string, captchaToken?: string) {
  unwrap(await supabase.auth.signInWithPassword({ email, password, options: { captchaToken } }));
}

export async function sendAdminEmailCode(email: string, captchaToken?: string): Promise<void> {
  const options = { shouldCreateUser: false, captchaToken };
  unwrap(await supabase.auth.signInWithOtp({ email, options }));
}

export async function verifyAdminEmailCode(email: string, token: string): Promise<void> {
  unwrap(await supabase.auth.verifyOtp({ email, token, type: 'email' }));
}
