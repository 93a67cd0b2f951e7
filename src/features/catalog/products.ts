/*
 * Defines the cached queries for a single product: its details, its variants and the Page it
 * belongs to. Their keys begin with `product` and the id, so invalidating that prefix reaches them
 * all. The columns that `fetchProduct` selects also determine the `Product` type, so dropping a
 * column shows up as type errors where it is used.
 */
import { queryOptions } from '@tanstack/react-query';
import { type ActiveActor, actorId, actorPageId } from '#/core/actor';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { isId } from '#/core/ids';
import { reportProbe } from '#/core/security-probe';

async function fetchProduct(id: string) {
  // A malformed id gets the same answer as a missing product, without a request.
  if (!isId(id)) return null;
  return unwrap(
    await supabase
      .from('products')
      .select(
        `id, page_id, name, brand, categories, skin_types, age_groups, quantity, how_to_use, in_stock,
        stock_quantity, price_amount, price_currency, compare_at_price_amount, description, safety_status,
        rating_avg, rating_count, product_media(id, url, position, moderation_action),
        pages(name, avatar_url, verification_status)`,
      )
      .eq('id', id)
      .is('deleted_at', null)
      .order('position', { referencedTable: 'product_media' })
      .maybeSingle(),
  );
}

export type Product = NonNullable<Awaited<ReturnType<typeof fetchProduct>>>;

/** A product; reading it counts as a view. Null when it does not exist any more. */
export const productQuery = (id: string, actor: ActiveActor) =>
  queryOptions({
    queryKey: ['product', id, actorId(actor)],
    // A refetch that finds the product records a view again. The actor is part of the key, so
    // another actor gets an entry and a view of its own.
    queryFn: async () => {
      const product = await fetchProduct(id);
      if (product) {
        // Not awaited, so that counting doesn't hold back the product. The bare `then()` is needed
        // all the same: a Supabase request is sent only once `then` is called on it.
        void supabase
          .rpc('record_product_view', { p_product_id: id, p_actor_page_id: actorPageId(actor) })
          .then();
      } else {
        // Reached for a malformed id as well as for a missing or deleted product.
        reportProbe('product', id);
      }
      return product;
    },
  });

/** The options that buyers choose from, such as shades, oldest first. */
export const productVariantsQuery = (productId: string) =>
  queryOptions({
    queryKey: ['product', productId, 'variants'],
    queryFn: async () => {
      const rows = unwrap(
        await supabase
          .from('product_variants')
          .select('id, label')
          .eq('product_id', productId)
          .eq('available', true)
          .order('created_at'),
      );
      // Drops variants whose label is null or empty, and narrows the type of `label` to a string.
      return rows.flatMap(({ id, label }) => (label ? { id, label } : []));
    },
  });

/** The Page that sells a product, deleted ones included; null when there is none. */
export const productPageQuery = (productId: string) =>
  queryOptions({
    queryKey: ['product', productId, 'page'],
    queryFn: async () => {
      if (!isId(productId)) return null;
      // Has no filter on `deleted_at`, unlike `fetchProduct`; adding one would lose the Page of a
      // deleted product.
      const product = unwrap(
        await supabase.from('products').select('page_id').eq('id', productId).maybeSingle(),
      );
      return product?.page_id ?? null;
    },
  });
