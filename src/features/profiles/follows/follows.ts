/*
 * Builds the two paged queries over the follows table, one for each direction. Each reads a range
 * of rows, turns the columns of the other side into author references and looks up the authors of
 * that range in one call. The cache keys differ in 'of' and 'by', so both directions of the same
 * author stay apart.
 */
import { type AuthorRef, authorKey, fetchAuthorDirectory } from '#/core/authors';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { pagesQuery } from '#/core/paging';

/** Adds to each follow who the person or Page on its other side is. */
async function withAuthors(follows: { id: string; ref: AuthorRef }[]) {
  const authors = await fetchAuthorDirectory(follows.map(({ ref }) => ref));
  // An author missing from the directory leaves author undefined, while the follow itself stays in
  // the list.
  return follows.map((follow) => ({ ...follow, author: authors[authorKey(follow.ref)] }));
}

/** Who follows a person or Page, the latest first. */
export const followersQuery = (target: AuthorRef) =>
  pagesQuery({
    queryKey: ['follows', 'of', authorKey(target)],
    read: async (first, last) => {
      // Ordering by id as well settles equal times; without it, such rows could change places
      // between two ranges and appear twice or not at all.
      const rows = unwrap(
        await supabase
          .from('follows')
          .select('id, follower_account_id, follower_page_id')
          .match(
            target.authorPageId
              ? { target_page_id: target.authorPageId }
              : { target_account_id: target.authorAccountId },
          )
          .order('created_at', { ascending: false })
          .order('id')
          .range(first, last),
      );
      return withAuthors(
        rows.map(({ id, follower_account_id, follower_page_id }) => ({
          id,
          ref: { authorAccountId: follower_account_id, authorPageId: follower_page_id },
        })),
      );
    },
  });

/** Whom a person or Page follows, the latest first. */
export const followingQuery = (follower: AuthorRef) =>
  pagesQuery({
    queryKey: ['follows', 'by', authorKey(follower)],
    read: async (first, last) => {
      // Here the filter is on the follower's columns and the target's are selected. If a reference
      // holds both ids, the Page id wins.
      const rows = unwrap(
        await supabase
          .from('follows')
          .select('id, target_account_id, target_page_id')
          .match(
            follower.authorPageId
              ? { follower_page_id: follower.authorPageId }
              : { follower_account_id: follower.authorAccountId },
          )
          .order('created_at', { ascending: false })
          .order('id')
          .range(first, last),
      );
      return withAuthors(
        rows.map(({ id, target_account_id, target_page_id }) => ({
          id,
          ref: { authorAccountId: target_account_id, authorPageId: target_page_id },
        })),
      );
    },
  });
