import { storage } from '#/platform/storage';

/** The authentication service refuses a second code for the same address within this time. */
export const OTP_COOLDOWN_SECONDS = 60;

const keyOf = (email: string) => `dedevav:otpCooldown:${email}`;

/** How long the device waits before it asks for another code for an address. */
export async function getRemainingCooldownSeconds(email: string): Promise<number> {
  const sentAt = await storage.getItem(keyOf(email)).catch(() => null);
  const elapsed = sentAt ? (Date.now() - Number(sentAt)) / 1000 : Number.NaN;
  if (!Number.isFinite(elapsed)) return 0;
  // A clock that was set back must not lock anybody out for longer.
  return Math.min(OTP_COOLDOWN_SECONDS, Math.max(0, Math.ceil(OTP_COOLDOWN_SECONDS - elapsed)));
}

export function markOtpJustSent(email: string): void {
  storage.setItem(keyOf(email), String(Date.now())).catch(() => undefined);
}
