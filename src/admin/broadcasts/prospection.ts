/*
 * Reads what of a Page can be recommended: its category, its products and its posts. Both searches
 * turn their rows into the same shape of id, title, subtitle and picture, so that one search field
 * can show either. Page and query are part of their keys, which keeps the results of one Page
 * apart from another's.
 */
import { queryOptions } from '@tanstack/react-query';
import i18next from 'i18next';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { cutText } from '#/core/text-length';
import { formatDateTime } from '#/ui/dates';
import { rowsQuery } from '../search/search';

const LISTED = 50;
const EXCERPT = 60;

/** What kind of Page it is, which decides what of it can be recommended. */
export const pageCategoryQuery = (pageId: string) =>
  queryOptions({
    queryKey: ['admin', 'page category', pageId],
    queryFn: async () => {
      const read = supabase.from('pages').select('category').eq('id', pageId).maybeSingle();
      // Null covers both a Page without a category and no Page found. It must not be undefined,
      // which `useRecommendation` takes for not loaded yet.
      return unwrap(await read)?.category ?? null;
    },
  });

export const searchPageProducts = (pageId: string, query: string) =>
  rowsQuery(['page products', pageId, query], async () => {
    const args = { p_page_id: pageId, p_query: query || null, p_limit: LISTED };
    return unwrap(await supabase.rpc('admin_search_page_products', args)).map((product) => ({
      id: product.id,
      title: product.name,
      subtitle:
        product.price_amount === null
          ? '—'
          : `${product.price_amount.toLocaleString('fr-FR')} ${product.price_currency}`,
      avatarUri: product.photo_url,
    }));
  });

/**
 * The language belongs to the key because the date and the fallback title become text here; rows
 * cached in one language would otherwise show up in another.
 */
export const searchPagePosts = (pageId: string, query: string) =>
  rowsQuery(['page posts', pageId, query, i18next.language], async () => {
    const args = { p_page_id: pageId, p_query: query || null, p_limit: LISTED };
    return unwrap(await supabase.rpc('admin_search_page_posts', args)).map((post) => ({
      id: post.id,
      title:
        excerptOf(post.body) ||
        i18next.t('admin:notificationBroadcast.prospectionPostFallbackTitle'),
      subtitle: formatDateTime(post.created_at, i18next.language, 'short'),
      avatarUri: post.photo_url,
    }));
  });

/**
 * A null or blank body gives an empty text, for which `searchPagePosts` puts its fallback title. A
 * trimmed text of exactly 60 stays whole; from 61 on it is cut and gets an ellipsis.
 */
export function excerptOf(body: string | null): string {
  const text = body?.trim() ?? '';
  return text.length > EXCERPT ? `${cutText(text, EXCERPT)}…` : text;
}
