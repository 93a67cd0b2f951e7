import { useInfiniteQuery, useQuery } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { useState } from 'react';
import { matchesSearch } from '#/core/search-text';
import { shopRangesQuery } from '#/features/catalog/ranges/ranges';
import { catalogFacetsQuery, shopProductsQuery } from '#/features/catalog/shop-products';
import { useSettled } from '#/ui/use-settled';

/** A shop's products and ranges, of which visitors pick a category or search a name. */
export function useShopLists(pageId: string) {
  const subscribed = useIsFocused();
  const [chosen, setCategory] = useState<string | null>(null);
  const [search, setSearch] = useState<string | null>(null);
  const asked = useSettled((search ?? '').trim());

  const facets = useQuery({ ...catalogFacetsQuery(pageId), subscribed });
  const categories = facets.data?.categories ?? [];
  // A filter ends with the last product that it stood for.
  const category = categories.find((one) => one === chosen) ?? null;
  const newest = useInfiniteQuery({ ...shopProductsQuery(pageId), subscribed });
  const products = useInfiniteQuery({
    ...shopProductsQuery(pageId, category || asked ? { search: asked, category } : {}),
    subscribed,
  });
  const ranges = useQuery({ ...shopRangesQuery(pageId), subscribed });

  const latest = newest.data?.pages[0];
  const hasProducts = (latest?.total ?? 0) > 0;
  const allRanges = ranges.data ?? [];
  return {
    /** Null while the search is closed. */
    search,
    setSearch,
    isFiltered: category !== null || asked !== '',
    category,
    categories,
    setCategory,
    hasProducts,
    hasRanges: allRanges.length > 0,
    isEmpty: latest !== undefined && !hasProducts && allRanges.length === 0,
    /** Before any filter. */
    newest: { products: latest?.products ?? [], ranges: allRanges },
    products: {
      query: products,
      items: products.data?.pages.flatMap((page) => page.products) ?? [],
      total: products.data?.pages[0]?.total ?? 0,
    },
    ranges: {
      query: ranges,
      items: allRanges.filter(({ name }) => matchesSearch(asked, name)),
      isSearched: asked !== '',
    },
  };
}

export type ShopLists = ReturnType<typeof useShopLists>;
export type ShopTab = 'products' | 'ranges';
