import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';

export interface PageStanding {
  category: string | null;
  tier: string;
}

export interface PageProductOption {
  id: string;
  name: string;
  mediaUrl: string | null;
}

export const PAGE_PRODUCTS_PAGE_SIZE = 10;

export async function fetchPageStanding(pageId: string): Promise<PageStanding> {
  const page = unwrap(
    await supabase
      .from('pages')
      .select('category, subscription_tier')
      .eq('id', pageId)
      .maybeSingle(),
  );
  return { category: page?.category ?? null, tier: page?.subscription_tier ?? 'FREE' };
}

/** Ten of the Page's products by name, from the given place on. */
export async function loadPageProducts(
  pageId: string,
  offset: number,
): Promise<PageProductOption[]> {
  const rows = unwrap(
    await supabase
      .from('products')
      .select('id, name, product_media(url, position)')
      .eq('page_id', pageId)
      .is('deleted_at', null)
      .order('name')
      .order('id')
      .range(offset, offset + PAGE_PRODUCTS_PAGE_SIZE - 1),
  );
  return rows.map(({ id, name, product_media }) => ({
    id,
    name,
    mediaUrl: product_media.find(({ position }) => position === 0)?.url ?? null,
  }));
}

/** The stored photos of a product, in their order. */
export async function fetchProductPhotos(productId: string): Promise<string[]> {
  const rows = unwrap(
    await supabase
      .from('product_media')
      .select('url')
      .eq('product_id', productId)
      .order('position'),
  );
  return rows.flatMap(({ url }) => url ?? []);
}
