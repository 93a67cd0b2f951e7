const GRACE_DAYS = 30;
const DAY_MS = 86_400_000;

/** When an account is deleted for good, by the device's calendar, and the days left until then. */
export function deletionDate(requestedAt: string, now: number) {
  const date = new Date(requestedAt);
  date.setDate(date.getDate() + GRACE_DAYS);
  const daysLeft = Math.max(0, Math.ceil((date.getTime() - now) / DAY_MS));
  return { date, daysLeft };
}
