import { queryOptions } from '@tanstack/react-query';
import type { SharedChange } from '#/core/changes-since';
import { supabase } from '#/core/client';
import { BackendError, unwrap } from '#/core/errors';
import { isId } from '#/core/ids';
import type { ProductColumns } from './product-form';
import type { SentPhotos } from './use-photos';

/** A product of this Page as its editor starts from it; null when there is none. */
export const editedProductQuery = (pageId: string, productId: string) =>
  queryOptions({
    queryKey: ['product', productId, 'edited', pageId],
    queryFn: async () => {
      if (!isId(productId) || !isId(pageId)) return null;
      return unwrap(
        await supabase
          .from('products')
          .select(
            `name, brand, categories, skin_types, age_groups, quantity, how_to_use, in_stock, stock_quantity,
            price_amount, compare_at_price_amount, description, product_media(url)`,
          )
          .eq('id', productId)
          .eq('page_id', pageId)
          .is('deleted_at', null)
          .order('position', { referencedTable: 'product_media' })
          .maybeSingle(),
      );
    },
    // A form never starts from what others may have changed since.
    gcTime: 0,
    staleTime: Number.POSITIVE_INFINITY,
  });

/** The id is made by the editor, so that a retry after a lost response creates no second product. */
export async function createProduct(pageId: string, id: string, columns: ProductColumns) {
  const { error } = await supabase.from('products').insert({ ...columns, id, page_id: pageId });
  if (error?.code === '23505') await updateProduct(id, { change: columns, known: {} });
  else if (error) throw new BackendError(error);
}

export async function updateProduct(
  id: string,
  { change, known }: SharedChange<ProductColumns>,
): Promise<void> {
  if (Object.keys(change).length === 0) return;
  unwrap(
    await supabase.rpc('update_product', { p_product_id: id, p_change: change, p_known: known }),
  );
}

/** Leaves the product with these photos, in this order, and with those that others added meanwhile. */
export async function setProductPhotos(id: string, { urls, known }: SentPhotos): Promise<void> {
  unwrap(
    await supabase.rpc('set_product_photos', { p_product_id: id, p_urls: urls, p_known: known }),
  );
}
