import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { isAnswerLost, unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';
import { pageHasShopFeatures } from '#/features/pages/page-categories';
import { fetchPlanPrices, planPrice } from './plans/prices';
import type { Subject } from './subject';

async function fetchTier({ accountId, pageId }: Subject) {
  if (!pageId) {
    const account = unwrap(
      await supabase.from('accounts').select('subscription_tier').eq('id', accountId).maybeSingle(),
    );
    return { tier: account?.subscription_tier ?? 'FREE', audience: 'profile' } as const;
  }
  const page = unwrap(
    await supabase
      .from('pages')
      .select('subscription_tier, category')
      .eq('id', pageId)
      .maybeSingle(),
  );
  const hasShop = !page?.category || pageHasShopFeatures(page.category);
  const audience = hasShop ? 'pageShop' : 'pageNoShop';
  return { tier: page?.subscription_tier ?? 'FREE', audience } as const;
}

async function fetchSubscriptions({ accountId, pageId }: Subject) {
  const subscriptions = unwrap(
    await supabase
      .from('subscriptions')
      .select('status, starts_at, ends_at, payment_method, subscription_plans(tier)')
      .eq(pageId ? 'subject_page_id' : 'subject_account_id', pageId ?? accountId)
      .in('status', ['ACTIVE', 'PAUSED'])
      .order('created_at', { ascending: false }),
  );
  const active = subscriptions.find(({ status }) => status === 'ACTIVE') ?? null;
  const paused = subscriptions.find(({ status }) => status === 'PAUSED');
  return {
    active,
    /** The paid plan that goes on when the one that staff gave over it is ended. */
    resumes: active?.ends_at === null ? paused?.subscription_plans.tier : undefined,
  };
}

/** The plan that somebody has, its price, and since when and until when they have it. */
export const subscriptionQuery = (subject: Subject) =>
  queryOptions({
    queryKey: ['subscription', subject.pageId ?? subject.accountId],
    queryFn: async () => {
      const [plan, subscriptions, prices] = await Promise.all([
        fetchTier(subject),
        fetchSubscriptions(subject),
        fetchPlanPrices(),
      ]);
      const price = planPrice(prices, plan.tier, subject.pageId !== null);
      return { ...plan, ...subscriptions, price };
    },
  });

export type Subscription = Awaited<
  ReturnType<NonNullable<ReturnType<typeof subscriptionQuery>['queryFn']>>
>;

/** Ends the plan at once, if it still is as its person has seen it. */
export async function cancelSubscription(
  subject: Subject,
  { tier, active }: Subscription,
): Promise<void> {
  try {
    unwrap(
      await supabase.rpc('cancel_own_subscription', {
        p_page_id: subject.pageId ?? undefined,
        p_seen: tier,
        p_seen_end: active?.ends_at ?? undefined,
      }),
    );
  } catch (error) {
    // The plan as it is now shows together with the reason; where the answer was lost, once there is a network.
    const isShown = queryClient.invalidateQueries(subscriptionQuery(subject));
    if (!isAnswerLost(error)) await isShown;
    throw error;
  }
  // A plan decides on limits and badges everywhere.
  void queryClient.invalidateQueries();
}
