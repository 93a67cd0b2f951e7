/*
 * Reads and changes the settings that order the home feed. `feedAgentQuery` loads the agent's row
 * and its settings together, and the two change functions send their procedure calls with that
 * query's key. Switching the agent on or off is separate from saving its settings, so neither
 * sends the values of the other.
 */
import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { sendChange } from '../kit/send-change';

export type FeedSettings = NonNullable<Awaited<ReturnType<typeof readSettings>>>;

/**
 * The column list stays one literal string because the Supabase client derives the row type from
 * it, and `FeedSettings` follows. A column added here must also be passed on in
 * `saveFeedSettings`, or its changes would not be sent. `single` treats anything but exactly one
 * row as an error.
 */
const readSettings = async () =>
  unwrap(
    await supabase
      .from('feed_distribution_dist1_config')
      .select(
        'time_mode, track_views, track_likes, track_comments, track_shares, consider_followers, consider_non_followers, consider_country, consider_city, restrict_profile_reach, repost_visibility_percent, weight_views, weight_likes, weight_comments, weight_shares, weight_followers, weight_non_followers, weight_country, weight_city, candidate_window_days',
      )
      .single(),
  );

/** What orders the home feed. */
export const feedAgentQuery = queryOptions({
  queryKey: ['admin', 'ai', 'feed'],
  queryFn: async () => {
    // The two reads do not depend on each other, so they run at the same time.
    const [agent, settings] = await Promise.all([
      supabase
        .from('feed_distribution_agents')
        .select('code, name, is_active')
        .eq('code', 'DIST_1')
        .single(),
      readSettings(),
    ]);
    // The agent's answer is still the raw Supabase result, which carries a database error as a
    // field instead of rejecting. The settings were already unwrapped in `readSettings`.
    return { agent: unwrap(agent), settings };
  },
});

/**
 * Uses the same code, 'DIST_1', as the query above. The two must stay equal, or the switch would
 * act on another agent than the one shown.
 */
export const switchFeedAgent = (active: boolean) =>
  sendChange(
    supabase.rpc('admin_set_feed_distribution_agent_active', {
      p_code: 'DIST_1',
      p_active: active,
    }),
    feedAgentQuery.queryKey,
  );

/** `seen` is what stood on the screen: what somebody else changed since is not overwritten. */
export const saveFeedSettings = (settings: FeedSettings, seen: FeedSettings) =>
  sendChange(
    supabase.rpc('admin_set_feed_distribution_dist1_config', {
      p_time_mode: settings.time_mode,
      p_track_views: settings.track_views,
      p_track_likes: settings.track_likes,
      p_track_comments: settings.track_comments,
      p_track_shares: settings.track_shares,
      p_consider_followers: settings.consider_followers,
      p_consider_non_followers: settings.consider_non_followers,
      p_consider_country: settings.consider_country,
      p_consider_city: settings.consider_city,
      p_restrict_profile_reach: settings.restrict_profile_reach,
      p_repost_visibility_percent: settings.repost_visibility_percent,
      p_weight_views: settings.weight_views,
      p_weight_likes: settings.weight_likes,
      p_weight_comments: settings.weight_comments,
      p_weight_shares: settings.weight_shares,
      p_weight_followers: settings.weight_followers,
      p_weight_non_followers: settings.weight_non_followers,
      p_weight_country: settings.weight_country,
      p_weight_city: settings.weight_city,
      p_candidate_window_days: settings.candidate_window_days,
      p_seen: seen,
    }),
    feedAgentQuery.queryKey,
  );
