import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import type { ActiveActor } from '#/core/identity';
import { actorColumns } from './writer';

/** A repost. */
export interface Share {
  id: string;
  post_id: string;
  account_id: string | null;
  actor_page_id: string | null;
  comment: string | null;
  created_at: string;
}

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

export async function sharePost(
  actor: ActiveActor,
  postId: string,
  comment: string,
): Promise<void> {
  unwrap(
    await supabase
      .from('shares')
      .insert({ ...actorColumns(actor), post_id: postId, comment: comment.trim() || null }),
  );
}
