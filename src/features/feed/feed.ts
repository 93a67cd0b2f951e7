/*
 * Loads one page of the home feed and joins everything its cards need. Posts and reposts are
 * fetched side by side and mixed by `mergeFeed`; then the posts behind the reposts and the people
 * who shared them are looked up. Failed posts fail the page, while failed reposts only leave it
 * without them. The returned `next` is handed back as `from` to go on.
 */
import { type ActiveActor, actorPageId } from '#/core/actor';
import { type AuthorInfo, authorKey, fetchAuthorDirectory } from '#/core/authors';
import { supabase } from '#/core/client';
import type { Database } from '#/core/database.gen';
import { unwrapJson } from '#/core/errors';
import {
  completePosts,
  expectPosts,
  type FullPost,
  fetchPosts,
  type PostSurroundings,
} from '#/features/posts/posts';
import { fetchShares, type Share } from '#/features/posts/shares';
import { type FeedPosition, mergeFeed, PAGE_SIZE, startOfFeed } from './feed-merge';

export interface FeedRepost extends Share {
  sharer?: AuthorInfo;
}

export type FeedItem =
  { kind: 'post'; post: FullPost } | { kind: 'repost'; post: FullPost; repost: FeedRepost };

export interface FeedPage {
  items: FeedItem[];
  next: FeedPosition | null;
}

/**
 * The prefix keeps a post and a repost apart even if their ids were equal, and the repost's own id
 * lets one post appear under several sharers.
 */
export const feedItemKey = (item: FeedItem) =>
  item.kind === 'post' ? `post-${item.post.id}` : `repost-${item.repost.id}`;

const DEFAULT_REPOST_PERCENT = 3;

async function fetchRepostPercent(): Promise<number> {
  const { data } = await supabase
    .from('feed_distribution_dist1_config')
    .select('repost_visibility_percent')
    .maybeSingle();
  // A failed request or a missing row gives the default, as the error is not read. A stored 0 is
  // kept by `??` and shows no reposts.
  return data?.repost_visibility_percent ?? DEFAULT_REPOST_PERCENT;
}

type FeedRow = Database['public']['Functions']['get_feed']['Returns'][number];

async function fetchRows(cursor: string | null, actor: ActiveActor) {
  const putTogether = expectPosts();
  const { posts, surroundings } = unwrapJson<{
    posts: FeedRow[];
    surroundings: PostSurroundings;
  }>(
    await supabase.rpc('get_feed_page', {
      p_cursor: cursor,
      p_limit: PAGE_SIZE,
      p_viewer_page_id: actorPageId(actor),
    }),
  );
  return putTogether(posts, surroundings);
}

/** One page of the home feed with all that its cards show: the first, or the one from a position. */
export async function fetchFeedPage(
  from: FeedPosition | null,
  actor: ActiveActor,
): Promise<FeedPage> {
  // The percentage is asked for only on the first page; later ones carry it in `from`, so it stays
  // the same while scrolling.
  const [rows, shares, start] = await Promise.all([
    fetchRows(from?.postsCursor ?? null, actor),
    // A feed without reposts is still a feed.
    fetchShares(PAGE_SIZE, from?.sharesCursor ?? null).catch((): Share[] => []),
    from ?? fetchRepostPercent().then(startOfFeed),
  ]);
  const { items: placed, next } = mergeFeed(rows, shares, start);

  const reposts = placed.flatMap((item) => (item.kind === 'repost' ? [item.share] : []));
  const postOf = new Map<string, FullPost>(rows.map((post) => [post.id, post]));
  // Reposted posts that came with this page's rows are not fetched again, and one that was shared
  // twice is asked for once.
  const elsewhere = [...new Set(reposts.map(({ post_id }) => post_id))].filter(
    (id) => !postOf.has(id),
  );
  const [found, sharers] = await Promise.all([
    fetchPosts(elsewhere)
      .then((posts) => completePosts(posts, actor))
      .catch((): FullPost[] => []),
    fetchAuthorDirectory(reposts.map(sharerRef)),
  ]);
  for (const post of found) postOf.set(post.id, post);

  // A repost whose post was not found is dropped here, after `next` was worked out: the page may
  // hold fewer than 15 items, and the next one still goes on behind the dropped repost.
  const items = placed.flatMap((item): FeedItem[] => {
    if (item.kind === 'post') return [{ kind: 'post', post: item.row }];
    const post = postOf.get(item.share.post_id);
    if (!post) return [];
    const repost = { ...item.share, sharer: sharers[authorKey(sharerRef(item.share))] };
    return [{ kind: 'repost', post, repost }];
  });
  return { items, next };
}

/**
 * Used both to fetch the sharers and to find each of them again by key, so the two always agree.
 */
export const sharerRef = ({ account_id, actor_page_id }: Share) => ({
  authorAccountId: account_id,
  authorPageId: actor_page_id,
});
