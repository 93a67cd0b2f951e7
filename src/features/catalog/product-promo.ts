/**
 * A promotion is stored as two amounts: what is paid, and the former price above it. Sellers enter it
 * either so, or as a percentage off the regular price.
 */
export type PromoMode = 'PERCENT' | 'BARRED';

interface PromoEntry {
  enabled: boolean;
  mode: PromoMode;
  /** The regular price for a percentage, else what is paid. */
  enteredPrice?: number;
  barredText: string;
  percentText: string;
}

export type PromoRefusal =
  'PRICE_REQUIRED' | 'BARRED_NOT_HIGHER' | 'PERCENT_INVALID' | 'PERCENT_TOO_SMALL';

type PromoResolution =
  | { ok: true; price: number | undefined; compareAt: number | null }
  | { ok: false; reason: PromoRefusal };

const refuse = (reason: PromoRefusal): PromoResolution => ({ ok: false, reason });

const discounted = (amount: number, percent: number) => Math.round(amount * (1 - percent / 100));

export const promoPercent = (price: number, compareAt: number) =>
  Math.round(((compareAt - price) / compareAt) * 100);

export function resolveProductPromo(entry: PromoEntry): PromoResolution {
  const { enabled, mode, enteredPrice } = entry;
  if (!enabled) return { ok: true, price: enteredPrice, compareAt: null };
  if (enteredPrice === undefined || !Number.isFinite(enteredPrice) || enteredPrice <= 0) {
    return refuse('PRICE_REQUIRED');
  }
  if (mode === 'BARRED') {
    const barred = Number(entry.barredText);
    return Number.isFinite(barred) && barred > enteredPrice
      ? { ok: true, price: enteredPrice, compareAt: barred }
      : refuse('BARRED_NOT_HIGHER');
  }
  const percent = Number(entry.percentText);
  if (!Number.isInteger(percent) || percent < 1 || percent > 99) return refuse('PERCENT_INVALID');
  const price = discounted(enteredPrice, percent);
  return price >= 1 && price < enteredPrice
    ? { ok: true, price, compareAt: enteredPrice }
    : refuse('PERCENT_TOO_SMALL');
}

/** How two stored amounts are shown for editing: as a percentage wherever that gives the same amounts. */
export function describeStoredPromo(
  price: number,
  regularPrice: number,
): { mode: 'PERCENT'; regularPrice: number; percent: number } | { mode: 'BARRED' } {
  const percent = promoPercent(price, regularPrice);
  return percent >= 1 && percent <= 99 && discounted(regularPrice, percent) === price
    ? { mode: 'PERCENT', regularPrice, percent }
    : { mode: 'BARRED' };
}
