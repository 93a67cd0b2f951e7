/*
 * Turns a section and a query into paged results of one common shape. searchQuery builds the
 * options of an infinite query; its queryFn calls the finder of the section, or
 * findFilteredProducts when filters are given. Each finder calls a database function and maps its
 * rows to SearchResult, with the route that a press opens. The filters are part of the query key,
 * so each set of them has its own cached pages.
 */
import { infiniteQueryOptions } from '@tanstack/react-query';
import type { Href } from 'expo-router';
import { pageRoute } from '#/core/author-route';
import { authorKey, fetchAuthorDirectory } from '#/core/authors';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { escapeIlikeWildcards, normalizeSearchText } from '#/core/search-text';
import { cutText } from '#/core/text-length';
import type { PageCategory } from '#/features/pages/page-categories';
import type { IconName } from '#/ui/Icon';
import type { ProductFilters } from './product-filters';

/**
 * The Section type comes from this list, and FIND must have an entry for each member, so a new
 * section does not compile until it has a finder.
 */
export const SECTIONS = ['accounts', 'pages', 'products', 'posts', 'ingredients'] as const;
export type Section = (typeof SECTIONS)[number];

export const MIN_QUERY = 2;
export const MAX_QUERY = 100;
/**
 * Also the step between offsets: getNextPageParam multiplies by it, so no finder may show more
 * rows than this on a page.
 */
const PAGE_SIZE = 5;

export interface SearchResult {
  id: string;
  label: string;
  sublabel?: string | null;
  /** In place of the second line: that of a Page. */
  category?: PageCategory;
  /** Of people and Pages; null for those without a photo. */
  avatar?: string | null;
  icon?: IconName;
  isPremium?: boolean;
  route: Href;
}

interface ResultPage {
  results: SearchResult[];
  hasMore: boolean;
}

/** One row more than is shown tells whether there is a further page. */
const asPage = (results: SearchResult[]): ResultPage => ({
  results: results.slice(0, PAGE_SIZE),
  hasMore: results.length > PAGE_SIZE,
});

/**
 * Asks for 6 rows to show 5. If the sixth comes, asPage drops it and reports more; the next page
 * starts at offset 5 and so begins with that same row.
 */
const asked = (query: string, offset: number) => ({
  p_query: cutText(query, MAX_QUERY),
  p_limit: PAGE_SIZE + 1,
  p_offset: offset,
});

/**
 * Takes two requests: the search gives the ids and names, then the author directory gives photos
 * and premium status. An account that the directory lacks is still listed, without a photo or a
 * badge.
 */
async function findAccounts(query: string, offset: number) {
  const rows = unwrap(await supabase.rpc('search_discoverable_accounts', asked(query, offset)));
  const refs = rows.map(({ account_id }) => ({ authorAccountId: account_id }));
  const people = await fetchAuthorDirectory(refs);
  return asPage(
    rows.map(({ account_id: id, display_name, handle }, index) => {
      // refs was mapped from rows, so the same index means the same account.
      const person = people[authorKey(refs[index]!)];
      return {
        id,
        label: display_name ?? '',
        sublabel: `@${handle}`,
        avatar: person?.avatarUrl ?? null,
        isPremium: person?.isPremium,
        route: { pathname: '/(app)/account/[id]', params: { id } },
      };
    }),
  );
}

async function findPages(query: string, offset: number) {
  const rows = unwrap(await supabase.rpc('search_pages', asked(query, offset)));
  return asPage(
    rows.map(({ id, name, category, avatar_url, subscription_tier }) => ({
      id,
      label: name,
      category: category as PageCategory,
      avatar: avatar_url,
      isPremium: subscription_tier !== 'FREE',
      route: pageRoute(id),
    })),
  );
}

const productResult = ({ id, name, brand }: { id: string; name: string; brand: string | null }) =>
  ({
    id,
    label: name,
    sublabel: brand,
    icon: 'pricetag-outline',
    route: { pathname: '/(app)/produit/[id]', params: { id } },
  }) satisfies SearchResult;

async function findProducts(query: string, offset: number) {
  const rows = unwrap(await supabase.rpc('search_products', asked(query, offset)));
  return asPage(rows.map(productResult));
}

/**
 * Unlike the other finders, this one asks for just PAGE_SIZE rows, because the rows carry the
 * total count. A null filter is passed on as null.
 */
async function findFilteredProducts(
  query: string,
  filters: ProductFilters,
  pageId: string | null,
  offset: number,
): Promise<ResultPage> {
  // The query is cut before it is normalized and escaped, so that the cut cannot split an escape
  // sequence. A query with nothing left becomes null.
  const rows = unwrap(
    await supabase.rpc('search_products_advanced', {
      p_query: escapeIlikeWildcards(normalizeSearchText(cutText(query, MAX_QUERY))) || null,
      p_country: filters.country,
      p_city: filters.city,
      p_brand: filters.brand,
      p_skin_types: filters.skinTypes,
      p_age_groups: filters.ageGroups,
      p_discount_threshold: filters.discount?.threshold ?? null,
      p_discount_comparator: filters.discount?.comparator ?? null,
      p_page_id: pageId,
      p_limit: PAGE_SIZE,
      p_offset: offset,
    }),
  );
  // The count is read from the first row; with no rows it is 0, which ends the paging. With a
  // total of 12, offset 5 and 5 rows give 10 < 12, so there is more; offset 10 and 2 rows give 12
  // < 12, so there is not.
  const total = rows[0]?.total_count ?? 0;
  return { results: rows.map(productResult), hasMore: offset + rows.length < total };
}

async function findPosts(query: string, offset: number) {
  const rows = unwrap(await supabase.rpc('search_posts', asked(query, offset)));
  return asPage(
    rows.map(({ id, body }) => ({
      id,
      label: body ?? '',
      icon: 'document-text-outline',
      route: { pathname: '/(app)/(feed)/post/[id]', params: { id } },
    })),
  );
}

async function findIngredients(query: string, offset: number) {
  const rows = unwrap(await supabase.rpc('search_ingredients_by_name', asked(query, offset)));
  return asPage(
    rows.map(({ id, inci_name }) => ({
      id,
      label: inci_name,
      icon: 'flask-outline',
      route: { pathname: '/(app)/(beauty)/ingredient/[id]', params: { id } },
    })),
  );
}

const FIND = {
  accounts: findAccounts,
  pages: findPages,
  products: findProducts,
  posts: findPosts,
  ingredients: findIngredients,
} satisfies Record<Section, (query: string, offset: number) => Promise<ResultPage>>;

/** One section of a search. Products alone can be filtered, by whoever has a plan. */
export const searchQuery = (
  section: Section,
  query: string,
  advanced?: { filters: ProductFilters; pageId: string | null },
) =>
  infiniteQueryOptions({
    queryKey: ['search', section, query, advanced],
    queryFn: ({ pageParam }) =>
      advanced
        ? findFilteredProducts(query, advanced.filters, advanced.pageId, pageParam)
        : FIND[section](query, pageParam),
    initialPageParam: 0,
    // The next offset follows from the number of pages loaded: after two pages it is 10. Undefined
    // tells the query that there is no next page, which makes hasNextPage false.
    getNextPageParam: ({ hasMore }, pages) => (hasMore ? pages.length * PAGE_SIZE : undefined),
    staleTime: 30_000,
  });
