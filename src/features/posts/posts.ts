import { queryOptions } from '@tanstack/react-query';
import { type ActiveActor, actorPageId, authorRef } from '#/core/actor';
import { type AuthorInfo, authorKey, fetchAuthorDirectory } from '#/core/authors';
import { supabase } from '#/core/client';
import type { Row } from '#/core/database.gen';
import { unwrap } from '#/core/errors';
import { NO_ENGAGEMENT, type PostEngagement } from '#/features/reactions/reaction-counts';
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

/** The photos of each post, in their order; a post without photos has no entry. */
async function fetchPostMedia(postIds: string[]): Promise<Partial<Record<string, PostMedia[]>>> {
  if (postIds.length === 0) return {};
  const rows = unwrap(
    await supabase
      .from('post_media')
      .select('post_id, url, alt_text, width, height, moderation_action')
      .in('post_id', postIds)
      .order('position'),
  );
  const media: Record<string, PostMedia[]> = {};
  for (const { post_id, ...photo } of rows) {
    media[post_id] ??= [];
    media[post_id].push(photo);
  }
  return media;
}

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
  return Object.fromEntries(
    rows.map(({ post_id, my_reaction, ...counts }) => [
      post_id,
      { ...counts, my_reaction: my_reaction as PostReaction | null },
    ]),
  );
}

/** Reads what belongs to the posts, side by side. */
export async function completePosts(posts: Post[], actor: ActiveActor): Promise<FullPost[]> {
  const ids = posts.map(({ id }) => id);
  const [engagement, media, authors] = await Promise.all([
    fetchPostEngagement(ids, actor),
    fetchPostMedia(ids),
    fetchAuthorDirectory(posts.map(authorRef)),
  ]);
  return posts.map((post) => ({
    ...post,
    author: authors[authorKey(authorRef(post))],
    media: media[post.id] ?? [],
    engagement: engagement[post.id] ?? NO_ENGAGEMENT,
  }));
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
export async function recordPostView(
  postId: string,
  source: 'FEED' | 'POST_DETAIL',
  actor: ActiveActor,
): Promise<void> {
  await supabase.rpc('record_post_view', {
    p_post_id: postId,
    p_source: source,
    p_actor_page_id: actorPageId(actor),
  });
}
