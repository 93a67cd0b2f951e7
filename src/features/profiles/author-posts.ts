import { queryOptions } from '@tanstack/react-query';
import { type AuthorRef, authorKey } from '#/core/authors';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';

export type AuthorPost = Awaited<ReturnType<typeof fetchAuthorPosts>>[number];

const SHOWN_POSTS = 30;

export async function fetchAuthorPosts(
  { authorAccountId, authorPageId }: AuthorRef,
  limit = SHOWN_POSTS,
) {
  return unwrap(
    await supabase
      .from('posts')
      .select('id, body, created_at, post_media(url, moderation_action)')
      .eq(
        authorPageId ? 'author_page_id' : 'author_account_id',
        authorPageId ?? authorAccountId ?? '',
      )
      .eq('status', 'PUBLISHED')
      .order('created_at', { ascending: false })
      .order('position', { referencedTable: 'post_media' })
      .limit(limit),
  );
}

/** The latest posts of a person or Page, with their photos, as profiles show them. */
export const authorPostsQuery = (author: AuthorRef, limit = SHOWN_POSTS) =>
  queryOptions({
    queryKey: ['posts', 'author', authorKey(author), limit],
    queryFn: () => fetchAuthorPosts(author, limit),
  });
