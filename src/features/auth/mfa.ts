import { supabase } from '#/core/client';
import { isAnswerLost, unwrap } from '#/core/errors';

/** `needCode`: a code has yet to be asked for. */
export type MfaGateResult = 'ok' | 'needCode' | 'invalid';

/**
 * Raises the session to the second level where the account has an authenticator app. `code` is null
 * until a person was asked for one. What cannot be read is thrown: it says nothing about the code.
 */
export async function passMfaGateIfNeeded(code: string | null): Promise<MfaGateResult> {
  const { mfa } = supabase.auth;
  const level = unwrap(await mfa.getAuthenticatorAssuranceLevel());
  if (level.nextLevel !== 'aal2' || level.currentLevel === 'aal2') return 'ok';
  if (code === null) return 'needCode';
  const digits = code.trim();
  if (!/^\d{6}$/.test(digits)) return 'invalid';
  const factors = unwrap(await mfa.listFactors());
  const factor = factors.totp.find(({ status }) => status === 'verified');
  if (!factor) return 'invalid';
  const { error } = await mfa.challengeAndVerify({ factorId: factor.id, code: digits });
  if (error && (error.status === 429 || isAnswerLost(error))) throw error;
  return error ? 'invalid' : 'ok';
}
