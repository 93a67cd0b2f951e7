/*
 * Joins an account's posts with their engagement. The posts are read first, because the engagement
 * is requested by their ids, and the merge keeps their order.
 */
import { queryOptions } from '@tanstack/react-query';
import { fetchPostEngagement } from '#/features/posts/posts';
import { NO_ENGAGEMENT, type PostEngagement } from '#/features/reactions/reaction-counts';
import { type AuthorPost, fetchAuthorPosts } from '../author-posts';

export interface OwnPost extends AuthorPost {
  engagement: PostEngagement;
}

async function fetchOwnPosts(accountId: string): Promise<OwnPost[]> {
  const posts = await fetchAuthorPosts({ authorAccountId: accountId });
  const ids = posts.map(({ id }) => id);
  const engagement = await fetchPostEngagement(ids, { kind: 'ACCOUNT', accountId });
  // A post without an entry gets NO_ENGAGEMENT, so engagement is set on every item and the rows
  // can read it directly.
  return posts.map((post) => ({ ...post, engagement: engagement[post.id] ?? NO_ENGAGEMENT }));
}

/** A person's latest posts as themselves, with the numbers under each. */
export const ownPostsQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['posts', 'own', accountId],
    queryFn: () => fetchOwnPosts(accountId),
  });
