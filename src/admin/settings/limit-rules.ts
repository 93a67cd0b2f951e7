import { isUnlimitedValue } from '#/features/billing/plans/plan-catalog';

// What holds of the numbers that staff type for plans and settings, before anything is sent.

export { isUnlimitedValue };

/** The plans of each kind, the lowest first. */
export const TIER_ORDER = {
  PAGE: ['FREE', 'PRO', 'BUSINESS', 'BRAND'],
  PROFILE: ['FREE', 'PREMIUM'],
} as const;
export type Tier = (typeof TIER_ORDER)[keyof typeof TIER_ORDER][number];

/** What is typed, by plan or by setting. */
export type LimitDraft = Readonly<Record<string, string>>;
type Values = Readonly<Record<string, number>>;

interface LimitBounds {
  min: number;
  max: number;
}

export type LimitFieldError = 'INVALID_NUMBER' | 'OUT_OF_BOUNDS';

export const parseLimitText = (text = ''): number | null =>
  /^\d{1,9}$/.test(text.trim()) ? Number(text) : null;

export function limitFieldError(
  value: number | null,
  { min, max }: LimitBounds,
): LimitFieldError | undefined {
  if (value === null) return 'INVALID_NUMBER';
  return value < min || value > max ? 'OUT_OF_BOUNDS' : undefined;
}

/** The first of these that is a limit, and not "unlimited". */
export const valueWhenLeavingUnlimited = (
  candidates: readonly (number | undefined)[],
  { min, max }: LimitBounds,
): number => candidates.find((value) => value !== undefined && value >= min && value < max) ?? min;

/** `tiers` from the lowest on: none may have less than one before it. */
export function validateLimitDraft<T extends string>(
  draft: LimitDraft,
  tiers: readonly T[],
  bounds: LimitBounds,
) {
  const fieldErrors: Partial<Record<T, LimitFieldError>> = {};
  let orderViolation: { lower: T; higher: T } | undefined;
  let last: { tier: T; value: number } | undefined;
  for (const tier of tiers) {
    const value = parseLimitText(draft[tier]);
    const error = limitFieldError(value, bounds);
    if (error || value === null) {
      fieldErrors[tier] = error;
      continue;
    }
    if (last && value < last.value) orderViolation ??= { lower: last.tier, higher: tier };
    last = { tier, value };
  }
  const valid = !orderViolation && Object.keys(fieldErrors).length === 0;
  return { fieldErrors, orderViolation, valid };
}

export function changedLimitValues(
  draft: LimitDraft,
  saved: Values,
  keys: readonly string[],
): Record<string, number> {
  const changed: Record<string, number> = {};
  for (const key of keys) {
    const value = parseLimitText(draft[key]);
    if (value !== null && value !== saved[key]) changed[key] = value;
  }
  return changed;
}

export const hasLoweredLimit = (changed: Values, saved: Values): boolean =>
  Object.entries(changed).some(([key, value]) => value < (saved[key] ?? 0));
