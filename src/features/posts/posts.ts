import { type ActiveActor, actorPageId, authorRef } from '#/core/actor';
import { type AuthorInfo, authorKey, fetchAuthorDirectory } from '#/core/authors';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import type { PostEngagement } from '../reactions/reaction-counts';
import type { PostReaction } from '../reactions/reaction-kinds';
import type { PostCtaType } from './post-rules';

export type PostVisibility = 'MEMBERS' | 'FRIENDS' | 'PUBLIC';

/** A post as it is read. It shows photos when it has any, whatever its type. */
export interface Post {
  id: string;
  body: string | null;
  author_account_id: string | null;
  author_page_id: string | null;
  visibility: PostVisibility;
  cta_type: PostCtaType | null;
  cta_product_id: string | null;
  created_at: string;
}

export interface PostMediaItem {
  /** A stored picture. */
  url: string;
  altText: string | null;
  width: number | null;
  height: number | null;
  moderationAction: string[] | null;
}

/** A post with all that its card shows. */
export interface FullPost extends Post {
  /** None when the author could not be read. */
  author?: AuthorInfo;
  media: PostMediaItem[];
  engagement: PostEngagement;
}

const POST_COLUMNS =
  'id, body, author_account_id, author_page_id, visibility, cta_type, cta_product_id, created_at';

const NO_ENGAGEMENT: PostEngagement = {
  likeCount: 0,
  myReaction: null,
  commentCount: 0,
  shareCount: 0,
  sharedByMe: false,
};

/** The posts among these that can still be read, in no order. */
export async function fetchPosts(ids: string[]): Promise<Post[]> {
  if (ids.length === 0) return [];
  return unwrap(
    await supabase.from('posts').select(POST_COLUMNS).in('id', ids).eq('status', 'PUBLISHED'),
  );
}

/** One post with all that its screen shows; none when it is gone or not for this reader. */
export async function fetchFullPost(id: string, actor: ActiveActor): Promise<FullPost | null> {
  const post: Post | null = unwrap(
    await supabase.from('posts').select(POST_COLUMNS).eq('id', id).maybeSingle(),
  );
  return post && (await completePosts([post], actor))[0]!;
}

/** The photos of each post, in their order; a post without photos has no entry. */
export async function fetchPostMedia(
  postIds: string[],
): Promise<Partial<Record<string, PostMediaItem[]>>> {
  if (postIds.length === 0) return {};
  const rows = unwrap(
    await supabase
      .from('post_media')
      .select('post_id, url, alt_text, width, height, moderation_action')
      .in('post_id', postIds)
      .order('position'),
  );
  const media: Record<string, PostMediaItem[]> = {};
  for (const { post_id, url, alt_text, width, height, moderation_action } of rows) {
    media[post_id] ??= [];
    media[post_id].push({
      url,
      altText: alt_text,
      width,
      height,
      moderationAction: moderation_action,
    });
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
  const engagement: Record<string, PostEngagement> = {};
  for (const row of rows) {
    engagement[row.post_id] = {
      likeCount: row.like_count,
      myReaction: row.my_reaction as PostReaction | null,
      commentCount: row.comment_count,
      shareCount: row.share_count,
      sharedByMe: row.shared_by_me,
    };
  }
  return engagement;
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

/** Answers the body as it is stored: none for an empty text. */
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

/** Counts once per post and identity, however often it is told; never fails. */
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
