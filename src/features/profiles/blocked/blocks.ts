import { type ActiveActor, actorKey, idColumns } from '#/core/actor';
import { type AuthorInfo, type AuthorRef, authorKey, fetchAuthorDirectory } from '#/core/authors';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { pagesQuery, removeFromPages } from '#/core/paging';
import { queryClient } from '#/core/query';
import { forgetFeedCache } from '#/features/feed/feed-cache';
import { refreshFriends } from '../friends/friends';

export type Block = Awaited<ReturnType<typeof fetchBlocks>>[number];

const blockedRef = (row: {
  blocked_account_id: string | null;
  blocked_page_id: string | null;
}) => ({
  authorAccountId: row.blocked_account_id,
  authorPageId: row.blocked_page_id,
});

async function fetchBlocks(actor: ActiveActor, first: number, last: number) {
  const rows = unwrap(
    await supabase
      .from('blocks')
      .select('id, blocked_account_id, blocked_page_id')
      .match(idColumns(actor, 'blocker_'))
      .order('created_at', { ascending: false })
      .order('id')
      .range(first, last),
  );
  const authors = await fetchAuthorDirectory(rows.map(blockedRef));
  return rows.map((row) => ({
    ...row,
    ref: blockedRef(row),
    blocked: authors[authorKey(blockedRef(row))] as AuthorInfo | undefined,
  }));
}

/** Whom the acting identity has blocked, the latest first. */
export const blocksQuery = (actor: ActiveActor) =>
  pagesQuery({
    queryKey: ['blocks', actorKey(actor)],
    read: (first, last) => fetchBlocks(actor, first, last),
  });

/** Blocking twice is blocking once. It also ends a friendship, and follows. */
export async function block(actor: ActiveActor, { authorAccountId, authorPageId }: AuthorRef) {
  const blocked = authorPageId
    ? { blocked_page_id: authorPageId }
    : { blocked_account_id: authorAccountId };
  unwrap(await supabase.from('blocks').insert({ ...idColumns(actor, 'blocker_'), ...blocked }));
  // Before the feed is read again, which may fail.
  void forgetFeedCache();
  for (const key of ['posts', 'follows', 'blocks']) {
    void queryClient.invalidateQueries({ queryKey: [key] });
  }
  void refreshFriends();
}

export async function unblock(actor: ActiveActor, { id }: Block): Promise<void> {
  // Nothing deleted is fine: an earlier try may have arrived without its reply.
  unwrap(await supabase.from('blocks').delete().eq('id', id));
  removeFromPages<Block>(blocksQuery(actor).queryKey, (row) => row.id === id);
}
