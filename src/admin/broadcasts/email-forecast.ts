import type { BroadcastEmailReach } from './broadcasts';

/** What the daily limit does to the e-mails: the text's key and values, or null where all leave today. */
export function emailForecast({ count, dailyCap, pending, expiryDays }: BroadcastEmailReach) {
  if (count === 0) return null;
  if (dailyCap <= 0) return { key: 'emailCapPaused' } as const;
  const total = pending + count;
  const days = Math.ceil(total / dailyCap);
  if (days > expiryDays) {
    const lost = Math.min(total - dailyCap * expiryDays, count);
    return { key: 'emailCapLoss', cap: dailyCap, days: expiryDays, lost } as const;
  }
  return days > 1 ? ({ key: 'emailCapSpread', cap: dailyCap, days } as const) : null;
}
