import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { isId } from '#/core/ids';

interface SoldProduct {
  id: string;
  name: string;
  price_amount: number | null;
  price_currency: string;
}

interface PublicIngredient {
  ingredient_id: string;
  inci_name: string;
  risk_level: 'RED' | 'ORANGE' | 'NEUTRAL' | null;
}

async function fetchPublicPage(handle: string) {
  const [page] = unwrap(await supabase.rpc('get_public_page', { p_handle: handle }));
  return page ? { ...page, products: page.products as unknown as SoldProduct[] } : null;
}

export type PublicPage = NonNullable<Awaited<ReturnType<typeof fetchPublicPage>>>;

/** What anybody may see of a Page; null when there is none. */
export const publicPageQuery = (handle: string) =>
  queryOptions({ queryKey: ['public-page', handle], queryFn: () => fetchPublicPage(handle) });

async function fetchPublicProduct(id: string) {
  if (!isId(id)) return null;
  const [product] = unwrap(await supabase.rpc('get_public_product', { p_id: id }));
  return product
    ? { ...product, composition: product.composition as unknown as PublicIngredient[] }
    : null;
}

export type PublicProduct = NonNullable<Awaited<ReturnType<typeof fetchPublicProduct>>>;

/** What anybody may see of a product; null when there is none. */
export const publicProductQuery = (id: string) =>
  queryOptions({ queryKey: ['public-product', id], queryFn: () => fetchPublicProduct(id) });
