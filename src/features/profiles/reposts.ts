import { queryOptions } from '@tanstack/react-query';
import { authorRef } from '#/core/actor';
import { authorKey, fetchAuthorDirectory } from '#/core/authors';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';

const SHOWN_REPOSTS = 30;

export type Repost = Awaited<ReturnType<typeof fetchReposts>>[number];

async function fetchReposts(accountId: string) {
  const shares = unwrap(
    await supabase
      .from('shares')
      .select(
        'id, created_at, posts(id, body, created_at, status, author_account_id, author_page_id, post_media(url, moderation_action))',
      )
      .eq('account_id', accountId)
      .order('created_at', { ascending: false })
      .order('position', { referencedTable: 'posts.post_media' })
      .limit(SHOWN_REPOSTS),
  );
  const reposts = shares.flatMap(({ posts: post, ...share }) =>
    post?.status === 'PUBLISHED' ? [{ ...share, post }] : [],
  );
  const authors = await fetchAuthorDirectory(reposts.map(({ post }) => authorRef(post)));
  return reposts.map((repost) => ({
    ...repost,
    authorName: authors[authorKey(authorRef(repost.post))]?.name,
  }));
}

/** What a person shared last, as themselves, of what can still be read. */
export const repostsQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['posts', 'reposts', accountId],
    queryFn: () => fetchReposts(accountId),
  });
