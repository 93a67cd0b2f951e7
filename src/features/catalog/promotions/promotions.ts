import { infiniteQueryOptions, queryOptions } from '@tanstack/react-query';
import { type AuthorRef, authorKey, fetchAuthorDirectory } from '#/core/authors';
import { supabase } from '#/core/client';
import type { Row } from '#/core/database.gen';
import { unwrap, unwrapJson } from '#/core/errors';
import type { Promotion, PromotionParams } from './promotion-form';

export interface PagePromotions {
  promotions: Promotion[];
  tier: Row<'pages'>['subscription_tier'];
  limit: number;
  /** Expired codes take none. */
  used_slots: number;
}

export const promotionsQuery = (pageId: string) =>
  queryOptions({
    queryKey: ['promotions', pageId],
    queryFn: async () =>
      unwrapJson<PagePromotions>(await supabase.rpc('get_page_promotions', { p_page_id: pageId })),
  });

export async function createPromotion(pageId: string, params: PromotionParams): Promise<void> {
  unwrap(await supabase.rpc('create_promotion', { ...params, p_page_id: pageId }));
}

/** Changes only these of the parameters: a colleague may have changed the others meanwhile. */
export async function changePromotion(
  id: string,
  params: PromotionParams,
  changes: Partial<PromotionParams>,
): Promise<void> {
  unwrap(
    await supabase.rpc('update_promotion', {
      ...params,
      p_promotion_id: id,
      p_changed: Object.keys(changes).map((name) => name.replace(/^p_/, '')),
    }),
  );
}

export async function switchPromotion(id: string, active: boolean): Promise<void> {
  unwrap(await supabase.rpc('set_promotion_active', { p_promotion_id: id, p_active: active }));
}

export async function deletePromotion(id: string): Promise<void> {
  unwrap(await supabase.rpc('delete_promotion', { p_promotion_id: id }));
}

const USES_PER_PAGE = 10;

async function fetchUses(pageId: string, code: string, offset: number) {
  const reply = await supabase
    .from('orders')
    .select('id, buyer_account_id, buyer_page_id, created_at', { count: 'exact' })
    .eq('page_id', pageId)
    .eq('promo_code', code)
    .order('created_at', { ascending: false })
    .order('id')
    .range(offset, offset + USES_PER_PAGE - 1);
  const orders = unwrap(reply).map(({ id, created_at, ...buyer }) => ({
    id,
    created_at,
    buyer: { authorAccountId: buyer.buyer_account_id, authorPageId: buyer.buyer_page_id },
  }));
  const buyers = await fetchAuthorDirectory(orders.map(({ buyer }) => buyer));
  const infoOf = (buyer: AuthorRef) => buyers[authorKey(buyer)];
  return {
    total: reply.count ?? 0,
    uses: orders.map((order) => ({ ...order, info: infoOf(order.buyer) })),
  };
}

export type PromotionUse = Awaited<ReturnType<typeof fetchUses>>['uses'][number];

/** The orders in which a code was used, newest first. */
export const promotionUsesQuery = (pageId: string, code: string) =>
  infiniteQueryOptions({
    queryKey: ['promotions', pageId, 'uses', code],
    queryFn: ({ pageParam }) => fetchUses(pageId, code, pageParam),
    initialPageParam: 0,
    getNextPageParam: ({ total }, pages) => {
      const loaded = pages.length * USES_PER_PAGE;
      return loaded < total ? loaded : undefined;
    },
  });
