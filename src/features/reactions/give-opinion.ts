import type { QueryKey } from '@tanstack/react-query';
import type { ActiveActor } from '#/core/actor';
import { errorText } from '#/core/errors';
import { queryClient, showWhileSaving } from '#/core/query';
import { showToast } from '#/ui/toast';
import { nextReaction, type Opinion, type OpinionCounts, withOpinion } from './reaction-counts';
import { toggleReaction } from './reactions';

interface Judged {
  id: string;
  opinions: OpinionCounts;
}

/** Likes or dislikes a comment or review. Shows at once in `list`, the query that read it. */
export async function giveOpinion(
  list: { queryKey: QueryKey },
  targetType: 'comment' | 'review',
  { id, opinions: { myReaction } }: Judged,
  actor: ActiveActor,
  kind: Opinion,
): Promise<void> {
  // A response that is under way does not include this reaction: it is asked for again afterwards.
  let reload = queryClient.isFetching(list) > 0;
  const withThis = (item: Judged) =>
    item.id === id
      ? { ...item, opinions: withOpinion(item.opinions, nextReaction(myReaction, kind)) }
      : item;
  try {
    await showWhileSaving<Judged[]>(
      list.queryKey,
      (shown) => shown.map(withThis),
      () => toggleReaction(targetType, id, actor, kind, myReaction),
    );
  } catch (error) {
    showToast(errorText(error), 'danger');
    reload = true;
  }
  if (reload) void queryClient.invalidateQueries(list);
}
