/*
 * Reads what the plans screen needs: the subject's name, tier and catalog together with the
 * prices, and the limits of each tier. `fetchPage` and `fetchAccount` return the same shape, so
 * the screen needn't know which of them ran.
 */
import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import type { Subject } from '../subject';
import { PROFILE_PLAN_CATALOG, pagePlanCatalog, type TierLimit } from './plan-catalog';
import { fetchPlanPrices } from './prices';

/**
 * `maybeSingle` gives null when no row matches. The result is then an empty name, the FREE tier
 * and, as the category is unknown, the shop catalog.
 */
async function fetchPage(pageId: string) {
  const page = unwrap(
    await supabase
      .from('pages')
      .select('name, category, subscription_tier, avatar_url')
      .eq('id', pageId)
      .maybeSingle(),
  );
  return {
    name: page?.name ?? '',
    avatarUrl: page?.avatar_url ?? null,
    tier: page?.subscription_tier ?? 'FREE',
    catalog: pagePlanCatalog(page?.category),
  };
}

async function fetchAccount(accountId: string) {
  const account = unwrap(
    await supabase
      .from('accounts')
      .select('subscription_tier, profiles(display_name)')
      .eq('id', accountId)
      .maybeSingle(),
  );
  return {
    name: account?.profiles?.display_name ?? '',
    avatarUrl: null,
    tier: account?.subscription_tier ?? 'FREE',
    catalog: PROFILE_PLAN_CATALOG,
  };
}

/** The plans that somebody can have, the one they have, and what each costs. */
export const planOfferQuery = ({ accountId, pageId }: Subject) =>
  queryOptions({
    queryKey: ['plan-offer', pageId ?? accountId],
    // `pageId` wins over `accountId`, here as in the key. Both reads run at once, and if either
    // fails the whole offer does.
    queryFn: async () => {
      const [subject, prices] = await Promise.all([
        pageId ? fetchPage(pageId) : fetchAccount(accountId),
        fetchPlanPrices(),
      ]);
      return { ...subject, prices };
    },
  });

/**
 * The casts narrow the types and check nothing at run time.
 */
async function fetchTierLimits() {
  const limits = unwrap(await supabase.rpc('get_tier_limits'));
  return limits.map((limit) => ({
    ...limit,
    scope: limit.scope as 'PAGE' | 'PROFILE',
    values: limit.values as TierLimit['values'],
    defaults: limit.defaults as TierLimit['values'],
  }));
}

/** With all that staff see of it. */
export type TierLimitRow = Awaited<ReturnType<typeof fetchTierLimits>>[number];

/**
 * The key names no subject, as one answer serves them all.
 */
export const tierLimitsQuery = () =>
  queryOptions({
    queryKey: ['tier-limits'],
    queryFn: fetchTierLimits,
  });
