/*
 * Reads the products of a shop from the database, page by page, with search, filters and sorting
 * done there. The filter is part of the query key, so each combination has its own cached pages,
 * while the former result stays visible until the new one arrives. Facets and deletion go through
 * database functions. Deleting refreshes nothing by itself; `catalogChanged` is what makes the
 * cached lists read again.
 */
import { infiniteQueryOptions, queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';
import { containing, postgresArray, quotePostgrestValue } from '#/core/search-text';
import { PRODUCT_CARD_COLUMNS } from './product-cards';

/**
 * Column and direction for each order. `nullsFirst: false` puts products without a price last both
 * ways; Postgres would otherwise start a descending order with them.
 */
const ORDERS = {
  recent: ['created_at', { ascending: false }],
  name: ['name_normalized', { ascending: true }],
  price_asc: ['price_amount', { ascending: true, nullsFirst: false }],
  price_desc: ['price_amount', { ascending: false, nullsFirst: false }],
} as const;

export type ProductOrder = keyof typeof ORDERS;

interface ProductFilter {
  search?: string;
  category?: string | null;
  brand?: string | null;
  order?: ProductOrder;
  /** Products of these categories are found whatever their name. */
  orCategories?: string[];
}

const PAGE_SIZE = 30;

/**
 * Category and brand narrow the result, and the search narrows it further: a product must pass
 * them all. An absent, null or empty filter is left out.
 */
async function fetchShopProducts(pageId: string, filter: ProductFilter, offset: number) {
  let query = supabase
    .from('products')
    .select(PRODUCT_CARD_COLUMNS, { count: 'exact' })
    .eq('page_id', pageId)
    .is('deleted_at', null);
  if (filter.category) query = query.contains('categories', postgresArray([filter.category]));
  if (filter.brand) query = query.eq('brand', filter.brand);
  const search = filter.search?.trim();
  if (search) {
    // Quoted because commas and parentheses have a meaning inside an `or` filter, and a typed one
    // would break it apart.
    const pattern = quotePostgrestValue(containing(search));
    const ways = [`name_normalized.ilike.${pattern}`, `brand_normalized.ilike.${pattern}`];
    // These widen a search and do nothing without one. A product matches by name, by brand, or by
    // sharing at least one category with the list (`ov` is overlap).
    if (filter.orCategories?.length) {
      ways.push(`categories.ov.${quotePostgrestValue(postgresArray(filter.orCategories))}`);
    }
    query = query.or(ways.join());
  }
  const [column, direction] = ORDERS[filter.order ?? 'recent'];
  // Creation date and id settle ties, for instance between equal prices, so that a product does
  // not change pages between two reads. `range` includes both ends: offset 30 asks for rows 30 to
  // 59.
  const reply = await query
    .order(column, direction)
    .order('created_at', { ascending: false })
    .order('id')
    .range(offset, offset + PAGE_SIZE - 1);
  return { products: unwrap(reply), total: reply.count ?? 0 };
}

/** What a shop sells, filtered and sorted by the database: some have thousands of products. */
export const shopProductsQuery = (pageId: string, filter: ProductFilter = {}) =>
  infiniteQueryOptions({
    queryKey: ['products', pageId, filter],
    queryFn: ({ pageParam }) => fetchShopProducts(pageId, filter, pageParam),
    initialPageParam: 0,
    // The next offset is the number of products loaded so far. With 75 in total, the pages start
    // at 0, 30 and 60; then 75 is not below 75, and undefined ends the list.
    getNextPageParam: ({ total }, pages) => {
      const loaded = pages.reduce((sum, { products }) => sum + products.length, 0);
      return loaded < total ? loaded : undefined;
    },
    // While a filter changes, what is shown stays.
    placeholderData: (last) => last,
  });

/** The categories and brands among a shop's products. */
export const catalogFacetsQuery = (pageId: string) =>
  queryOptions({
    queryKey: ['products', pageId, 'facets'],
    queryFn: async () => {
      const { categories, brands } = unwrap(
        await supabase.rpc('get_catalog_facets', { p_page_id: pageId }).single(),
      );
      // A shop without categories or brands may yield null, which becomes an empty list for the
      // callers.
      return { categories: categories ?? [], brands: brands ?? [] };
    },
  });

export async function deleteProduct(productId: string): Promise<void> {
  unwrap(await supabase.rpc('delete_product', { p_product_id: productId }));
}

/** Whatever shows the products of a Page reads them again. */
export const catalogChanged = (pageId: string) =>
  Promise.all(
    [['product'], ['products'], ['range'], ['ranges'], ['catalog-quota', pageId]].map((queryKey) =>
      queryClient.invalidateQueries({ queryKey }),
    ),
  );
