import { type ActiveActor, actorColumns } from '#/core/actor';
import { supabase } from '#/core/client';
import type { Row } from '#/core/database.gen';
import { unwrap } from '#/core/errors';
import { insertOnce } from '#/core/sending-ids';

/** A repost. */
export type Share = Pick<
  Row<'shares'>,
  'id' | 'post_id' | 'account_id' | 'actor_page_id' | 'comment' | 'created_at'
>;

/** The newest reposts; `before` goes on from the time of an earlier one. */
export async function fetchShares(limit: number, before: string | null): Promise<Share[]> {
  let query = supabase
    .from('shares')
    .select('id, post_id, account_id, actor_page_id, comment, created_at')
    .order('created_at', { ascending: false })
    .limit(limit);
  if (before) query = query.lt('created_at', before);
  return unwrap(await query);
}

/** The id is the sharer's: see `createSendingIds`. */
export async function sharePost(
  actor: ActiveActor,
  { id, postId, comment }: { id: string; postId: string; comment: string },
): Promise<void> {
  await insertOnce('shares', {
    ...actorColumns(actor),
    id,
    post_id: postId,
    comment: comment.trim() || null,
  });
}
