import { useQuery } from '@tanstack/react-query';
import { type ActiveActor, authorRef } from '#/core/actor';
import { authorsQuery } from '#/core/authors';
import { errorText } from '#/core/errors';
import { queryClient } from '#/core/query';
import { nextReaction, type Opinion, withOpinion } from '#/features/reactions/reaction-counts';
import { toggleReaction } from '#/features/reactions/reactions';
import { showToast } from '#/ui/toast';
import { type DiscussedComment, discussionQuery, friendsAmongQuery } from './discussion';

/** The comments below a post, their authors, and which of those are friends. */
export function useDiscussion(postId: string, actor: ActiveActor) {
  const options = discussionQuery(postId, actor);
  const query = useQuery({ ...options, placeholderData: (last) => last });
  const comments = query.data ?? [];
  const { data: authors = {} } = useQuery(authorsQuery(comments.map(authorRef)));
  const { data: friends = [] } = useQuery({
    ...friendsAmongQuery(
      comments.map((comment) => comment.author_account_id),
      actor,
    ),
    placeholderData: (last) => last,
  });

  const react = async ({ id, opinions: { myReaction } }: DiscussedComment, kind: Opinion) => {
    // A response that is under way does not include this reaction.
    await queryClient.cancelQueries(options);
    queryClient.setQueryData(options.queryKey, (shown) =>
      shown?.map((comment) =>
        comment.id === id
          ? {
              ...comment,
              opinions: withOpinion(comment.opinions, nextReaction(myReaction, kind)),
            }
          : comment,
      ),
    );
    try {
      await toggleReaction('comment', id, actor, kind, myReaction);
    } catch (error) {
      showToast(errorText(error), 'danger');
      void query.refetch();
    }
  };

  return { query, comments, authors, friends: actor.kind === 'ACCOUNT' ? friends : [], react };
}
