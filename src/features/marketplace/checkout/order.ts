import { queryOptions } from '@tanstack/react-query';
import { type ActiveActor, actorPageId } from '#/core/actor';
import { supabase } from '#/core/client';
import { unwrap, unwrapJson } from '#/core/errors';
import { queryClient } from '#/core/query';
import { cartKey } from '../cart';

/** What a buyer's cart comes to at one shop, as the database reckons it for the order itself. */
export interface OrderPreview {
  lines: {
    id: string;
    product_name: string;
    variant_label: string | null;
    quantity: number;
    unit_amount: number;
    currency: string;
    available: boolean;
  }[];
  discount: number;
  total: number;
  currency: string;
  /** Null when none was given, or when it gives nothing now. */
  promo_code: string | null;
  shop: { name: string; address: { city?: string | null; country?: string | null } | null } | null;
  contact_name: string | null;
  contact_phone: string | null;
}

export const orderPreviewQuery = (buyer: ActiveActor, shopId: string, promoCode: string | null) =>
  queryOptions({
    queryKey: [...cartKey(buyer), 'order', shopId, promoCode],
    queryFn: async () =>
      unwrapJson<OrderPreview>(
        await supabase.rpc('preview_cart_order', {
          p_page_id: shopId,
          p_promo_code: promoCode,
          p_actor_page_id: actorPageId(buyer),
        }),
      ),
  });

interface NewOrder {
  /** The same for every try, which makes them one order. */
  id: string;
  shopId: string;
  contactName: string;
  /** Null keeps the number private; else the shop gets the one that stands with the buyer. */
  contactPhone: string | null;
  note: string;
  promoCode: string | null;
  /** What the buyer was shown: with another total, or other articles, nothing is ordered. */
  total: number;
  lines: OrderPreview['lines'];
}

export async function submitOrder(buyer: ActiveActor, order: NewOrder): Promise<void> {
  unwrap(
    await supabase.rpc('submit_cart_order', {
      p_page_id: order.shopId,
      p_contact_name: order.contactName.trim(),
      p_contact_phone: order.contactPhone?.trim() ?? null,
      p_delivery_note: order.note.trim() || null,
      p_promo_code: order.promoCode,
      p_actor_page_id: actorPageId(buyer),
      p_order_id: order.id,
      p_expected_total: order.total,
      p_expected_lines: order.lines.map(({ id, quantity, unit_amount }) => ({
        id,
        quantity,
        unit_amount,
      })),
    }),
  );
  void queryClient.invalidateQueries({ queryKey: cartKey(buyer) });
}
