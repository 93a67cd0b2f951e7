import { queryOptions } from '@tanstack/react-query';
import { type ActiveActor, actorPageId, authorRef } from '#/core/actor';
import { type AuthorInfo, type AuthorRows, authorKey, expectAuthors } from '#/core/authors';
import { supabase } from '#/core/client';
import type { Row } from '#/core/database.gen';
import { unwrap, unwrapJson } from '#/core/errors';
import {
  type EngagementRow,
  NO_ENGAGEMENT,
  type PostEngagement,
} from '#/features/reactions/reaction-counts';
import type { PostReaction } from '#/features/reactions/reaction-kinds';

/** A post as it is read. It shows photos when it has any, whatever its type. */
export type Post = Pick<
  Row<'posts'>,
  | 'id'
  | 'body'
  | 'author_account_id'
  | 'author_page_id'
  | 'visibility'
  | 'cta_type'
  | 'cta_product_id'
  | 'created_at'
>;
export type PostVisibility = Post['visibility'];

/** A photo of a post; its `url` is a stored picture. */
export type PostMedia = Pick<
  Row<'post_media'>,
  'url' | 'alt_text' | 'width' | 'height' | 'moderation_action'
>;

/** A post with all that its card shows. */
export interface FullPost extends Post {
  /** None when the author could not be read. */
  author?: AuthorInfo;
  media: PostMedia[];
  engagement: PostEngagement;
}

const POST_COLUMNS =
  'id, body, author_account_id, author_page_id, visibility, cta_type, cta_product_id, created_at';

/** The posts among these that can still be read, in no order. */
export async function fetchPosts(ids: string[]): Promise<Post[]> {
  if (ids.length === 0) return [];
  return unwrap(
    await supabase.from('posts').select(POST_COLUMNS).in('id', ids).eq('status', 'PUBLISHED'),
  );
}

async function fetchFullPost(id: string, actor: ActiveActor): Promise<FullPost | null> {
  const post: Post | null = unwrap(
    await supabase.from('posts').select(POST_COLUMNS).eq('id', id).maybeSingle(),
  );
  return post && (await completePosts([post], actor))[0]!;
}

/** One post with all that its screen shows; null when it is gone or not for this reader. */
export const postQuery = (id: string, actor: ActiveActor) =>
  queryOptions({
    queryKey: ['posts', 'one', id, actorPageId(actor)],
    queryFn: () => fetchFullPost(id, actor),
  });

/** The numbers under each post, as the acting identity sees them. */
export async function fetchPostEngagement(
  postIds: string[],
  actor: ActiveActor,
): Promise<Partial<Record<string, PostEngagement>>> {
  if (postIds.length === 0) return {};
  const rows = unwrap(
    await supabase.rpc('get_post_engagement', {
      p_post_ids: postIds,
      p_viewer_page_id: actorPageId(actor),
    }),
  );
  return byPost(rows);
}

const byPost = (rows: EngagementRow[]): Partial<Record<string, PostEngagement>> =>
  Object.fromEntries(
    rows.map(({ post_id, my_reaction, ...counts }) => [
      post_id,
      { ...counts, my_reaction: my_reaction as PostReaction | null },
    ]),
  );

/** What belongs to posts, see `get_posts_surroundings`. */
export interface PostSurroundings {
  engagement: EngagementRow[];
  /** The photos of all posts, in their order. */
  media: (PostMedia & { post_id: string })[];
  authors: AuthorRows;
}

/** Call before reading the surroundings; what it returns puts them and their posts together. */
export function expectPosts() {
  const takeAuthors = expectAuthors();
  return <P extends Post>(posts: P[], surroundings: PostSurroundings): (P & FullPost)[] => {
    const { engagement, media, authors } = surroundings;
    const authorOf = takeAuthors(authors);
    const engagementOf = byPost(engagement);
    return posts.map((post) => ({
      ...post,
      author: authorOf[authorKey(authorRef(post))],
      media: media.flatMap(({ post_id, ...photo }) => (post_id === post.id ? photo : [])),
      engagement: engagementOf[post.id] ?? NO_ENGAGEMENT,
    }));
  };
}

/** Reads what belongs to the posts. */
export async function completePosts(posts: Post[], actor: ActiveActor): Promise<FullPost[]> {
  if (posts.length === 0) return [];
  const putTogether = expectPosts();
  const surroundings = unwrapJson<PostSurroundings>(
    await supabase.rpc('get_posts_surroundings', {
      p_post_ids: posts.map(({ id }) => id),
      p_viewer_page_id: actorPageId(actor),
    }),
  );
  return putTogether(posts, surroundings);
}

/** Returns the body as it is stored: null for an empty text. */
export async function updatePostBody(postId: string, text: string): Promise<string | null> {
  const { body } = unwrap(
    await supabase
      .from('posts')
      .update({ body: text.trim() || null })
      .eq('id', postId)
      .select('body')
      .single(),
  );
  return body;
}

export async function deletePost(postId: string): Promise<void> {
  unwrap(await supabase.rpc('delete_post', { p_post_id: postId }));
}

/** Counts once per post and identity, however often it is called; never fails. */
export async function recordPostView(postId: string, actor: ActiveActor): Promise<void> {
  await supabase.rpc('record_post_view', {
    p_post_id: postId,
    p_source: 'POST_DETAIL',
    p_actor_page_id: actorPageId(actor),
  });
}

/** The same for posts that the feed has shown. */
export async function recordPostViews(postIds: string[], actor: ActiveActor): Promise<void> {
  await supabase.rpc('record_post_views', {
    p_post_ids: postIds,
    p_source: 'FEED',
    p_actor_page_id: actorPageId(actor),
  });
}
