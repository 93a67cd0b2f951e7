import { useQuery } from '@tanstack/react-query';
import { type ActiveActor, actorPageId } from '#/core/actor';
import { queryClient } from '#/core/query';
import { findPostInFeed, updatePostInFeed } from '#/features/feed/use-feed';
import { type FullPost, fetchFullPost, fetchPostEngagement, recordPostView } from '../posts';

/** One post, at once where the feed holds it. None when it does not exist for this reader. */
export function usePost(postId: string, actor: ActiveActor) {
  const queryKey = ['post', postId, actorPageId(actor)];
  const query = useQuery({
    queryKey,
    queryFn: async () => {
      const post = await fetchFullPost(postId, actor);
      if (post) {
        recordPostView(postId, 'POST_DETAIL', actor).catch(() => undefined);
        updatePostInFeed(postId, () => post);
      }
      return post;
    },
    initialData: () => findPostInFeed(postId),
    initialDataUpdatedAt: 0,
    // Stays on screen, with what is being typed, when the person acts as somebody else.
    placeholderData: (last) => last,
  });

  const update = async (change: (post: FullPost) => FullPost) => {
    updatePostInFeed(postId, change);
    // An answer that is under way does not know of the change.
    await queryClient.cancelQueries({ queryKey });
    queryClient.setQueryData<FullPost | null>(queryKey, (post) => post && change(post));
  };

  /** Brings the numbers up to date; a failure leaves them as they are. */
  const recount = async () => {
    const counts = await fetchPostEngagement([postId], actor).catch(() => null);
    const engagement = counts?.[postId];
    if (engagement) await update((post) => ({ ...post, engagement }));
    else if (counts) await query.refetch();
  };

  return { query, update, recount };
}
