import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import type { Row } from '#/core/database.gen';
import { unwrap } from '#/core/errors';
import { pagesQuery } from '#/core/paging';

/** What decides which buttons a Page's posts may carry. Null when the Page is gone. */
export const pageStandingQuery = (pageId: string) =>
  queryOptions({
    queryKey: ['page-standing', pageId],
    queryFn: async () =>
      unwrap(
        await supabase
          .from('pages')
          .select('category, subscription_tier')
          .eq('id', pageId)
          .maybeSingle(),
      ),
  });

export interface ProductOption extends Pick<Row<'products'>, 'id' | 'name'> {
  /** Its first photo, if it has any. */
  product_media: Pick<Row<'product_media'>, 'url'>[];
}

/** A Page's products by name, ten at a time. */
export const productOptionsQuery = (pageId: string) =>
  pagesQuery<ProductOption>({
    queryKey: ['page-product-options', pageId],
    size: 10,
    read: async (first, last) =>
      unwrap(
        await supabase
          .from('products')
          .select('id, name, product_media(url)')
          .eq('page_id', pageId)
          .eq('product_media.position', 0)
          .is('deleted_at', null)
          .order('name')
          .order('id')
          .range(first, last),
      ),
  });

async function fetchProductPhotos(productId: string): Promise<string[]> {
  const rows = unwrap(
    await supabase
      .from('product_media')
      .select('url')
      .eq('product_id', productId)
      .order('position'),
  );
  return rows.flatMap(({ url }) => url ?? []);
}

/** The stored photos of a product, in their order. */
export const productPhotosQuery = (productId: string | null) =>
  queryOptions({
    queryKey: ['product-photos', productId],
    queryFn: () => (productId ? fetchProductPhotos(productId) : []),
  });
