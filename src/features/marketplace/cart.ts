import { queryOptions } from '@tanstack/react-query';
import { type ActiveActor, actorId, actorPageId } from '#/core/actor';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';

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
          .eq(actor.kind === 'PAGE' ? 'page_id' : 'account_id', actorId(actor)),
      );
      return lines.reduce((sum, { quantity }) => sum + quantity, 0);
    },
  });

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
