/*
 * Reads up to 30 of an account's latest published posts, each with its first photo and its counts.
 * The posts come first, because engagement is requested by their ids; both results are then merged
 * by id into flat items.
 */
import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { fetchPostEngagement } from '#/features/posts/posts';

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

const SHOWN_POSTS = 30;

/** A person's latest posts as themselves. */
async function fetchOwnPosts(accountId: string): Promise<OwnPost[]> {
  // The position filter narrows the embedded photos and not the posts, as the embed is no inner
  // join. A post without a photo therefore stays, with an empty post_media.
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
  const engagement = await fetchPostEngagement(
    posts.map(({ id }) => id),
    { kind: 'ACCOUNT', accountId },
  );
  // For a post without a photo, photo is undefined and both picture fields become null.
  return posts.map(({ id, body, created_at, post_media: [photo] }) => {
    // May be undefined for a post without an entry; its three counts are then 0.
    const counts = engagement[id];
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
    queryKey: ['posts', 'own', accountId],
    queryFn: () => fetchOwnPosts(accountId),
  });
