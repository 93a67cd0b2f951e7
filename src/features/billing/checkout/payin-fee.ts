/** What an operator takes of amounts between two bounds. */
export interface PayinFeeTier {
  min_amount?: number | string | null;
  /** Included; null for no upper bound. */
  max_amount?: number | string | null;
  percent?: number | string | null;
  /** In the operator's currency, on top. */
  fixed?: number | string | null;
}

const numberOf = (value: unknown) =>
  value === undefined || value === '' ? Number.NaN : Number(value);

/** The fee in per cent for an amount; null when none is known. */
export function resolvePayinFeePercent(
  tiers: readonly PayinFeeTier[] | null | undefined,
  amount: number,
): number | null {
  const covers = ({ min_amount, max_amount }: PayinFeeTier) =>
    numberOf(min_amount) <= amount && (max_amount === null || amount <= numberOf(max_amount));
  // The first tier is also the one for amounts that no tier names.
  const tier = tiers?.find(covers) ?? tiers?.[0];
  const percent = numberOf(tier?.percent ?? undefined);
  return Number.isFinite(percent) ? percent : null;
}
