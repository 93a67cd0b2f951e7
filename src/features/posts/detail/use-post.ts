import { useQuery } from '@tanstack/react-query';
import { useEffect, useEffectEvent } from 'react';
import { type ActiveActor, actorKey } from '#/core/actor';
import { changePost, findPost, removePost } from '../post-changes';
import { type FullPost, fetchPostEngagement, postQuery, recordPostView } from '../posts';

/** One post, at once where a list has read it. Null when it does not exist for this reader. */
export function usePost(postId: string, actor: ActiveActor) {
  const query = useQuery({
    ...postQuery(postId, actor),
    initialData: () => findPost(postId),
    initialDataUpdatedAt: 0,
    // Stays on screen, with what is being typed, when the person acts as somebody else.
    placeholderData: (last) => last,
  });

  const isRead = query.isSuccess && !query.isPlaceholderData && query.data !== null;
  const recordView = useEffectEvent(
    () => void recordPostView(postId, actor).catch(() => undefined),
  );
  const reader = actorKey(actor);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each reader counts
  useEffect(() => {
    if (isRead) recordView();
  }, [isRead, reader]);

  // The lists show what was read here, which is newer.
  const shareWithLists = useEffectEvent((post: FullPost | null | undefined) => {
    if (query.isPlaceholderData || query.dataUpdatedAt === 0) return;
    if (post) changePost(postId, (shown) => ({ ...shown, ...post }));
    else if (post === null) removePost(postId);
  });
  useEffect(() => shareWithLists(query.data), [query.data]);

  return query;
}

/** Brings the numbers under a post up to date everywhere; a failure leaves them as they are. */
export async function recountPost(postId: string, actor: ActiveActor): Promise<void> {
  const counts = await fetchPostEngagement([postId], actor).catch(() => null);
  const engagement = counts?.[postId];
  if (engagement) changePost(postId, (post) => ({ ...post, engagement }));
  else if (counts) removePost(postId);
}
