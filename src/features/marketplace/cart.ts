import { queryOptions } from '@tanstack/react-query';
import i18next from 'i18next';
import { type ActiveActor, actorId, actorPageId, idColumns } from '#/core/actor';
import { supabase } from '#/core/client';
import { FormError, unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';
import { readAll } from '#/core/read-all';
import { fetchClosedPageIds } from '#/features/pages/page';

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
  const closed = shops.size > 0 ? await fetchClosedPageIds([...shops]) : [];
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

const MAX_QUANTITY = 1000;

/** None takes the line out of the cart. */
export async function changeQuantity(actor: ActiveActor, lineId: string, quantity: number) {
  if (quantity > MAX_QUANTITY) throw new FormError(i18next.t('common:error.quantityInvalid'));
  const lines = supabase.from('cart_items');
  // Nothing deleted is fine: an earlier try may have arrived without its reply.
  if (quantity < 1) unwrap(await lines.delete().eq('id', lineId));
  else unwrap(await lines.update({ quantity }).eq('id', lineId).select('id').single());
  queryClient.setQueryData(cartQuery(actor).queryKey, (cart) =>
    cart?.flatMap((line) => {
      if (line.id !== lineId) return line;
      return quantity < 1 ? [] : { ...line, quantity };
    }),
  );
  void queryClient.invalidateQueries({ queryKey: cartKey(actor) });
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
