/*
 * Reads one order of a Page with its items, then looks up who bought it, and offers both as a
 * single cached query. The order row has to come first, because the buyer lookup is built from its
 * two buyer columns.
 */
import { queryOptions } from '@tanstack/react-query';
import { type AuthorInfo, authorKey, fetchAuthorDirectory } from '#/core/authors';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { isId } from '#/core/ids';

async function fetchOrder(pageId: string, orderId: string) {
  // A malformed id gives the same null as an order that is not found, before any request is sent.
  if (!isId(pageId) || !isId(orderId)) return null;
  const order = unwrap(
    await supabase
      .from('orders')
      .select(
        `id, status, contact_name, contact_phone, delivery_note, total_amount, discount_amount, promo_code,
        currency, created_at, buyer_account_id, buyer_page_id,
        order_items(id, product_name, variant_label, quantity, unit_amount, currency)`,
      )
      .eq('id', orderId)
      .eq('page_id', pageId)
      .order('position', { referencedTable: 'order_items' })
      .maybeSingle(),
  );
  // `maybeSingle` gives null when no row matches both ids, so a real order asked for under another
  // Page's id ends here too.
  if (!order) return null;
  const buyer = {
    authorAccountId: order.buyer_account_id,
    authorPageId: order.buyer_page_id,
  };
  const buyers = await fetchAuthorDirectory([buyer]);
  // The directory is indexed by `authorKey`, and the cast keeps a buyer without an entry visible
  // in the type.
  return { ...order, buyer, buyerInfo: buyers[authorKey(buyer)] as AuthorInfo | undefined };
}

export type Order = NonNullable<Awaited<ReturnType<typeof fetchOrder>>>;

/** An order, for its buyer and the shop's team; null for others, and when it does not exist. */
export const orderQuery = (pageId: string, orderId: string) =>
  queryOptions({
    queryKey: ['order', orderId, pageId],
    queryFn: () => fetchOrder(pageId, orderId),
  });
