import { queryOptions } from '@tanstack/react-query';
import { type ActiveActor, actorPageId } from '#/core/actor';
import { slicesOf } from '#/core/authors';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { NO_OPINIONS, type OpinionCounts } from '#/features/reactions/reaction-counts';
import { fetchReactionStats } from '#/features/reactions/reactions';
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

/** The comments on a post, with the acting identity's own reactions to them. */
export const discussionQuery = (postId: string, actor: ActiveActor) =>
  queryOptions({
    queryKey: ['comments', postId, actorPageId(actor)],
    queryFn: () => fetchDiscussion(postId, actor),
  });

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

/** Which of these accounts are friends of the person; nobody is a friend of a Page. */
export function friendsAmongQuery(accountIds: (string | null)[], actor: ActiveActor) {
  const me = actor.kind === 'ACCOUNT' ? actor.accountId : null;
  const others = [...new Set(accountIds)].filter((id): id is string => !!id && id !== me).sort();
  return queryOptions({
    queryKey: ['friends-among', me, others],
    queryFn: () => (me && others.length > 0 ? fetchFriendsAmong(others, me) : []),
  });
}
