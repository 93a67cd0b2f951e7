import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';

/** A post as profiles show it: its text and its first photo. */
export interface PostGridItem {
  id: string;
  body: string | null;
  /** A stored picture. */
  mediaUrl: string | null;
  moderationAction: string[] | null;
}

export interface OwnPost extends PostGridItem {
  createdAt: string;
  reactionCount: number;
  commentCount: number;
  shareCount: number;
}

interface EngagementRow {
  post_id: string;
  reaction_count: number;
  comment_count: number;
  share_count: number;
}

const SHOWN_POSTS = 30;

/** A person's latest posts as themselves. */
async function fetchOwnPosts(accountId: string): Promise<OwnPost[]> {
  const posts = unwrap(
    await supabase
      .from('posts')
      .select('id, body, created_at, post_media(url, moderation_action)')
      .eq('author_account_id', accountId)
      .eq('status', 'PUBLISHED')
      .eq('post_media.position', 0)
      .order('created_at', { ascending: false })
      .limit(SHOWN_POSTS),
  );
  if (posts.length === 0) return [];
  const engagement: EngagementRow[] = unwrap(
    await supabase.rpc('get_post_engagement', { p_post_ids: posts.map(({ id }) => id) }),
  );
  const countsOf = new Map(engagement.map((row) => [row.post_id, row]));
  return posts.map(({ id, body, created_at, post_media: [photo] }) => {
    const counts = countsOf.get(id);
    return {
      id,
      body,
      createdAt: created_at,
      mediaUrl: photo?.url ?? null,
      moderationAction: photo?.moderation_action ?? null,
      reactionCount: counts?.reaction_count ?? 0,
      commentCount: counts?.comment_count ?? 0,
      shareCount: counts?.share_count ?? 0,
    };
  });
}

export const ownPostsQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['own-profile', accountId, 'posts'],
    queryFn: () => fetchOwnPosts(accountId),
  });
