/*
 * Lists what buyers sent to a shop, page by page, and holds two actions a shop takes on it:
 * cancelling an order and opening a conversation. Each page that comes from the database procedure
 * is joined with its buyers before it is handed on, so the list needs no lookup per row.
 * Cancelling marks both the list and the single order as stale, since they are cached under
 * separate keys.
 */
import { type AuthorInfo, type AuthorRef, authorKey, fetchAuthorDirectory } from '#/core/authors';
import { supabase } from '#/core/client';
import { unwrap, unwrapJson } from '#/core/errors';
import { procedurePages } from '#/core/paging';
import { queryClient } from '#/core/query';

export type ReservationKind = 'all' | 'order' | 'contact';

interface ReservationItem {
  id: string;
  kind: 'order' | 'contact';
  createdAt: string;
  buyerAccountId: string | null;
  buyerPageId: string | null;
  /** Null once the product is deleted, and for orders. */
  productId: string | null;
  productName: string | null;
  productMediaUrl: string | null;
  /** Of orders alone. */
  itemsSummary: string | null;
  totalAmount: number | null;
  currency: string | null;
  status: string | null;
}

export interface Reservation extends ReservationItem {
  buyer: AuthorRef;
  /** None when nothing can be read of them. */
  buyerInfo?: AuthorInfo;
}

/**
 * Asks for the buyers of the whole page in one call, then joins them back by `authorKey`, so the
 * items keep the order the procedure gave them.
 */
async function withBuyers(items: ReservationItem[]): Promise<Reservation[]> {
  const buyerOf = (item: ReservationItem) => ({
    authorAccountId: item.buyerAccountId,
    authorPageId: item.buyerPageId,
  });
  const buyers = await fetchAuthorDirectory(items.map(buyerOf));
  return items.map((item) => {
    const buyer = buyerOf(item);
    return { ...item, buyer, buyerInfo: buyers[authorKey(buyer)] };
  });
}

/**
 * The prefix of every version of one Page's list: invalidating ['reservations', 'p1'] also reaches
 * ['reservations', 'p1', 'order', 'lea'].
 */
const reservationsKey = (pageId: string) => ['reservations', pageId];

/** What buyers asked of a shop, the latest first: orders, and contacts about a product. */
export const reservationsQuery = (pageId: string, kind: ReservationKind, search: string) =>
  procedurePages({
    queryKey: [...reservationsKey(pageId), kind, search],
    size: 10,
    // An empty search goes out as null, and `page` adds the paging arguments.
    read: async (page) => {
      const { items } = unwrapJson<{ items: ReservationItem[] }>(
        await supabase.rpc('get_page_reservations', {
          p_page_id: pageId,
          p_kind: kind,
          p_search: search || null,
          ...page,
        }),
      );
      return withBuyers(items);
    },
  });

/**
 * The order's key starts with its id, so it is matched here without the Page. Its refresh is not
 * waited for; the promise settles after the list's refetch.
 */
export async function cancelOrder(pageId: string, orderId: string): Promise<void> {
  unwrap(await supabase.rpc('page_cancel_order', { p_order_id: orderId }));
  void queryClient.invalidateQueries({ queryKey: ['order', orderId] });
  await queryClient.invalidateQueries({ queryKey: reservationsKey(pageId) });
}

/** Opens the shop's conversation with the buyer of an order or contact; returns its id. */
export async function startLeadConversation(
  pageId: string,
  lead: { kind: 'order' | 'contact'; id: string },
): Promise<string> {
  return unwrap(
    await supabase.rpc('start_conversation_with_lead', {
      p_page_id: pageId,
      p_source_type: lead.kind === 'order' ? 'order' : 'seller_contact',
      p_source_id: lead.id,
    }),
  );
}
