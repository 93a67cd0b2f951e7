import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrapJson } from '#/core/errors';

export interface PageStats {
  postCount: number;
  followerCount: number;
  totalReactions: number;
  totalComments: number;
  totalShares: number;
  totalViews: number;
  topCities: { city: string; count: number }[];
  topPosts: { id: string; body: string | null; totalInteractions: number }[];
}

/** How a Page does; for its team. */
export const pageStatsQuery = (pageId: string) =>
  queryOptions({
    queryKey: ['page', pageId, 'stats'],
    queryFn: async () =>
      unwrapJson<PageStats>(await supabase.rpc('get_page_stats', { p_page_id: pageId })),
  });
