import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrapJson } from '#/core/errors';

export interface StatsPerson {
  id: string;
  displayName: string;
  handle: string;
  kind: 'PAGE' | 'PROFILE';
}

interface BasicStats {
  tier: 'BASIC';
  reactionCount: number;
  commentCount: number;
  viewCount: number;
  followerViewPercent: number;
  nonFollowerViewPercent: number;
  topCountries: { country: string; count: number }[];
  likers: StatsPerson[];
}

/** The additional figures of a paid plan. */
interface AdvancedStats extends Omit<BasicStats, 'tier'> {
  tier: 'ADVANCED';
  shareCount: number;
  totalInteractions: number;
  topCities: { city: string; count: number }[];
  sharers: StatsPerson[];
}

export type PostStats = BasicStats | AdvancedStats;

async function fetchPostStats(postId: string): Promise<PostStats | null> {
  const reply = await supabase.rpc('get_post_stats', { p_post_id: postId });
  return reply.error?.code === '42501' ? null : unwrapJson<PostStats>(reply);
}

/** How a post did, for its author; null for anybody else, and without a post. */
export const postStatsQuery = (postId: string | null) =>
  queryOptions({
    queryKey: ['post-stats', postId],
    queryFn: () => (postId ? fetchPostStats(postId) : null),
  });
