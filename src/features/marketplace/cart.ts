import { queryOptions } from '@tanstack/react-query';
import { randomUUID } from 'expo-crypto';
import i18next from 'i18next';
import { type ActiveActor, actorId, actorPageId, idColumns } from '#/core/actor';
import { supabase } from '#/core/client';
import { FormError, unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';
import { readAll } from '#/core/read-all';
import { fetchPagePhone } from '#/features/pages/page';

/** Everything that is read of the acting identity's cart has a key that begins so. */
export const cartKey = (actor: ActiveActor) => ['cart', actorId(actor)];

/** How many articles of this shop the acting identity has in its cart. */
export const cartCountQuery = (actor: ActiveActor, shopId: string) =>
  queryOptions({
    queryKey: [...cartKey(actor), 'count', shopId],
    queryFn: async () => {
      const lines = unwrap(
        await supabase
          .from('cart_items')
          .select('quantity, products!inner(page_id)')
          .eq('products.page_id', shopId)
          .is('products.deleted_at', null)
          .match(idColumns(actor)),
      );
      return lines.reduce((sum, { quantity }) => sum + quantity, 0);
    },
  });

/** Which of these shops sell nothing to the acting identity: closed, or kept apart by a block. */
const fetchClosedShops = async (shopIds: string[], actor: ActiveActor): Promise<string[]> =>
  unwrap(
    await supabase.rpc('get_shops_closed_to', {
      p_page_ids: shopIds,
      p_actor_page_id: actorPageId(actor) ?? undefined,
    }),
  );

export const shopIsClosedQuery = (actor: ActiveActor, shopId: string) =>
  queryOptions({
    queryKey: ['page', shopId, 'closed-to', actorId(actor)],
    queryFn: async () => (await fetchClosedShops([shopId], actor)).length > 0,
  });

async function fetchCart(actor: ActiveActor) {
  const lines = await readAll(() =>
    supabase
      .from('cart_items')
      .select(
        `id, quantity, product_variants(label, price_amount, available),
        products!inner(id, name, price_amount, price_currency, in_stock, product_media(url, position, moderation_action),
          pages(id, name, avatar_url))`,
      )
      .match(idColumns(actor))
      .is('products.deleted_at', null)
      .eq('products.product_media.position', 0)
      .order('created_at', { ascending: false })
      .order('id'),
  );
  const shops = new Set(lines.flatMap(({ products }) => products.pages?.id ?? []));
  const closed = shops.size > 0 ? await fetchClosedShops([...shops], actor) : [];
  return lines.map((line) => ({
    ...line,
    isAvailable:
      line.products.in_stock &&
      (line.product_variants?.available ?? true) &&
      !closed.includes(line.products.pages?.id ?? ''),
  }));
}

export type CartLine = Awaited<ReturnType<typeof fetchCart>>[number];

/** What an identity has put aside in all shops, the latest first. */
export const cartQuery = (actor: ActiveActor) =>
  queryOptions({ queryKey: [...cartKey(actor), 'lines'], queryFn: () => fetchCart(actor) });

/** Whether there is a number that the acting identity could share with a shop. */
export const hasPhoneQuery = (actor: ActiveActor) =>
  queryOptions({
    queryKey: [...cartKey(actor), 'phone'],
    queryFn: async () => {
      if (actor.kind === 'PAGE') return !!(await fetchPagePhone(actor.pageId));
      const own = supabase.from('accounts').select('phone, declared_phone');
      const { phone, declared_phone } = unwrap(await own.eq('id', actor.accountId).single());
      return !!(phone || declared_phone);
    },
  });

const MAX_QUANTITY = 1000;

/**
 * Changes a line of which there were `seen`, and returns how many there are now. Down to none, it leaves the cart.
 * What another device has changed meanwhile stays, and counts too.
 */
export async function changeQuantity(
  actor: ActiveActor,
  lineId: string,
  seen: number,
  by: number,
): Promise<number> {
  const quantity = Math.max(0, seen + by);
  if (quantity > MAX_QUANTITY) throw new FormError(i18next.t('common:error.quantityInvalid'));
  const lines = supabase.from('cart_items');
  const change = quantity === 0 ? lines.delete() : lines.update({ quantity });
  const changed = unwrap(await change.eq('id', lineId).eq('quantity', seen).select('id'));
  if (changed.length === 0) {
    const moved = lines.select('quantity').eq('id', lineId).neq('quantity', seen);
    // Gone already is fine for what has to go: an earlier try may have arrived without its reply.
    const now = unwrap(await (quantity === 0 ? moved.maybeSingle() : moved.single()));
    if (now) return changeQuantity(actor, lineId, now.quantity, by);
  }
  queryClient.setQueryData(cartQuery(actor).queryKey, (cart) =>
    cart?.flatMap((line) => {
      if (line.id !== lineId) return line;
      return quantity === 0 ? [] : { ...line, quantity };
    }),
  );
  void queryClient.invalidateQueries({ queryKey: cartKey(actor) });
  return quantity;
}

/** Adds to the acting identity's cart; a product that is there already counts up. */
export async function addToCart(
  actor: ActiveActor,
  productId: string,
  variantId: string | null = null,
): Promise<void> {
  unwrap(
    await supabase.rpc('add_to_cart', {
      p_product_id: productId,
      p_variant_id: variantId,
      p_quantity: 1,
      p_actor_page_id: actorPageId(actor),
      p_press_id: randomUUID(),
    }),
  );
  void queryClient.invalidateQueries({ queryKey: cartKey(actor) });
}

/** One after the other: what can't be bought any more does not keep out the rest. */
export async function addAllToCart(actor: ActiveActor, productIds: string[]): Promise<void> {
  let added = 0;
  let failure: unknown;
  for (const id of productIds) {
    try {
      await addToCart(actor, id);
      added++;
    } catch (error) {
      failure = error;
    }
  }
  if (added === 0) throw failure;
}
