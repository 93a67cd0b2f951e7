import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import type { SubscriptionTier } from './plan-catalog';

interface PlanPrice {
  code: string;
  price_amount: number;
}

/** What each paid plan costs a month. This is what a payment for it asks for. */
export async function fetchPlanPrices(): Promise<PlanPrice[]> {
  return unwrap(await supabase.from('subscription_plans').select('code, price_amount'));
}

export const planPricesQuery = () =>
  queryOptions({ queryKey: ['plan-prices'], queryFn: fetchPlanPrices });

/** The monthly price in FCFA; null for a plan that this kind of subject can't have. */
export function planPrice(
  prices: readonly PlanPrice[],
  tier: SubscriptionTier | string,
  isPage: boolean,
): number | null {
  if (tier === 'FREE') return 0;
  const code = `${isPage ? 'PAGE' : 'PROFILE'}_${tier}`;
  return prices.find((plan) => plan.code === code)?.price_amount ?? null;
}

/** "4 950": thousands apart, in every language, and on one line. */
export const priceText = (amount: number) => String(amount).replace(/\B(?=(\d{3})+$)/g, '\u00a0');
