import { useQuery } from '@tanstack/react-query';
import { type ActiveActor, actorPageId, authorRef } from '#/core/actor';
import { authorKey, fetchAuthorDirectory, getAllCachedAuthors, slicesOf } from '#/core/authors';
import { supabase } from '#/core/client';
import { errorText, unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';
import {
  NO_OPINIONS,
  nextReaction,
  type Opinion,
  type OpinionCounts,
  withOpinion,
} from '#/features/reactions/reaction-counts';
import { fetchReactionStats, toggleReaction } from '#/features/reactions/reactions';
import { showToast } from '#/ui/toast';
import { type Comment, fetchComments } from '../comments';

export interface DiscussedComment extends Comment {
  opinions: OpinionCounts;
}

async function fetchDiscussion(postId: string, actor: ActiveActor): Promise<DiscussedComment[]> {
  const comments = await fetchComments(postId);
  const ids = comments.map(({ id }) => id);
  const stats = await fetchReactionStats('comment', ids, actor);
  return comments.map((comment) => ({ ...comment, opinions: stats[comment.id] ?? NO_OPINIONS }));
}

async function fetchFriendsAmong(accountIds: string[], me: string): Promise<string[]> {
  const replies = await Promise.all(
    slicesOf(accountIds).map((ids) =>
      supabase
        .from('friendships')
        .select('account_a_id, account_b_id')
        .eq('status', 'ACCEPTED')
        .or(
          `and(account_a_id.eq.${me},account_b_id.in.(${ids})),and(account_b_id.eq.${me},account_a_id.in.(${ids}))`,
        ),
    ),
  );
  return replies
    .flatMap((reply) => unwrap(reply))
    .map((pair) => (pair.account_a_id === me ? pair.account_b_id : pair.account_a_id));
}

/** What is said below a post, by whom, and who of them is a friend. */
export function useDiscussion(postId: string, actor: ActiveActor) {
  const queryKey = ['comments', postId, actorPageId(actor)];
  const query = useQuery({
    queryKey,
    queryFn: () => fetchDiscussion(postId, actor),
    placeholderData: (last) => last,
  });
  const comments = query.data ?? [];

  const refs = comments.map(authorRef);
  const { data: authors = {} } = useQuery({
    queryKey: ['authors', [...new Set(refs.map(authorKey))].sort()],
    queryFn: async () => {
      await fetchAuthorDirectory(refs);
      return getAllCachedAuthors();
    },
    enabled: refs.length > 0,
    staleTime: 60_000,
    placeholderData: getAllCachedAuthors,
  });

  const me = actor.kind === 'ACCOUNT' ? actor.accountId : null;
  const others = [...new Set(comments.map((comment) => comment.author_account_id))]
    .filter((id): id is string => !!id && id !== me)
    .sort();
  const { data: friends = [] } = useQuery({
    queryKey: ['friends-among', me, others],
    queryFn: () => fetchFriendsAmong(others, me!),
    enabled: !!me && others.length > 0,
    placeholderData: (last) => last,
  });

  const react = async ({ id, opinions: { myReaction } }: DiscussedComment, kind: Opinion) => {
    // An answer that is under way does not know of this reaction.
    await queryClient.cancelQueries({ queryKey });
    queryClient.setQueryData<DiscussedComment[]>(queryKey, (shown) =>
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

  return { query, comments, authors, friends: me ? friends : [], react };
}
