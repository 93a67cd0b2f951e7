/** How long after the recovery code a new password may be chosen. */
export const RECOVERY_PROOF_MAX_AGE_SECONDS = 900;
/** How far a device's clock may be behind the service's. */
const CLOCK_TOLERANCE_SECONDS = 300;

let proof: { userId: string; at: number } | null = null;

export function markPasswordRecoveryVerified(userId: string): void {
  proof = { userId, at: Date.now() };
}

export function isPasswordRecoveryVerified(userId: string): boolean {
  if (!proof || !userId || proof.userId !== userId) return false;
  return Date.now() - proof.at <= RECOVERY_PROOF_MAX_AGE_SECONDS * 1000;
}

export function clearPasswordRecovery(): void {
  proof = null;
}

/** What a token says. Its signature is the server's to check, so this only guides the screens. */
export function readJwtClaims(token: string | null | undefined): Record<string, unknown> | null {
  const [, payload, ...rest] = (token ?? '').split('.');
  if (!payload || rest.length !== 1 || !/^[\w+/-]+=*$/.test(payload)) return null;
  try {
    const base64 = payload.replace(/=+$/, '').replaceAll('-', '+').replaceAll('_', '/');
    const bytes = Uint8Array.from(atob(base64), (character) => character.charCodeAt(0));
    const claims = JSON.parse(new TextDecoder('utf-8', { fatal: true }).decode(bytes));
    return typeof claims === 'object' ? claims : null;
  } catch {
    return null;
  }
}

/** Whether the session was proved by an e-mail code a short while ago. */
export function hasRecentEmailCodeProof(
  accessToken: string,
  nowSeconds: number,
  maxAgeSeconds = RECOVERY_PROOF_MAX_AGE_SECONDS,
): boolean {
  const methods = readJwtClaims(accessToken)?.amr;
  if (!Array.isArray(methods)) return false;
  return methods.some((entry) => {
    if (entry?.method !== 'otp' || !Number.isFinite(entry.timestamp)) return false;
    const age = nowSeconds - entry.timestamp;
    return age >= -CLOCK_TOLERANCE_SECONDS && age <= maxAgeSeconds;
  });
}

/** Whether the signed-in person has just entered a recovery code on this device. */
export function hasFreshRecoveryProof(
  session: { user: { id: string }; access_token: string } | null,
): boolean {
  if (!session || !isPasswordRecoveryVerified(session.user.id)) return false;
  // By the clock that wrote both times. How long ago that was here, the line above has asked.
  const issuedAt = Number(readJwtClaims(session.access_token)?.iat);
  return hasRecentEmailCodeProof(session.access_token, issuedAt);
}
