import { type ActiveActor, actorColumns, actorPageId } from '#/core/actor';
import { supabase } from '#/core/client';
import type { Row } from '#/core/database.gen';
import { unwrap } from '#/core/errors';
import { nextReaction, type Opinion, type ReactionStats } from './reaction-counts';

type ReactionTarget = Row<'reactions'>['target_type'];
type ReactionKind = Row<'reactions'>['reaction_type'];

// Writes for one target run one after the other, so that after quick taps the last one counts.
const writing = new Map<string, Promise<void>>();

/**
 * Sets, changes or removes the acting identity's reaction. `current` is the reaction before.
 * On reviews it always belongs to the account: pass that as the actor.
 */
export function toggleReaction<K extends ReactionKind>(
  targetType: ReactionTarget,
  targetId: string,
  actor: ActiveActor,
  chosen: K,
  current: K | null,
): Promise<void> {
  const key = `${targetType}:${targetId}`;
  const write = async () =>
    writeReaction(targetType, targetId, actor, nextReaction(current, chosen));
  const result = (writing.get(key) ?? Promise.resolve()).then(write, write);
  writing.set(key, result);
  const forget = () => {
    if (writing.get(key) === result) writing.delete(key);
  };
  result.then(forget, forget);
  return result;
}

async function writeReaction(
  targetType: ReactionTarget,
  targetId: string,
  actor: ActiveActor,
  kind: ReactionKind | null,
) {
  const mine = { target_type: targetType, target_id: targetId, ...actorColumns(actor) };
  // The database puts a new kind in the place of the former one.
  const write = kind
    ? supabase.from('reactions').insert({ ...mine, reaction_type: kind })
    : supabase.rpc('take_back_reaction', {
        p_target_type: targetType,
        p_target_id: targetId,
        p_actor_page_id: actorPageId(actor),
      });
  unwrap(await write);
}

/** The likes and dislikes of comments or reviews, and the acting identity's own. */
export async function fetchReactionStats(
  targetType: 'comment' | 'review',
  targetIds: string[],
  actor: ActiveActor | null,
): Promise<ReactionStats> {
  if (targetIds.length === 0) return {};
  const rows = unwrap(
    await supabase.rpc('get_reaction_stats', {
      p_target_type: targetType,
      p_target_ids: targetIds,
      p_viewer_page_id: actorPageId(actor),
    }),
  );
  const stats: ReactionStats = {};
  for (const row of rows) {
    stats[row.target_id] = {
      likeCount: row.like_count,
      dislikeCount: row.dislike_count,
      myReaction: row.my_reaction as Opinion | null,
    };
  }
  return stats;
}
