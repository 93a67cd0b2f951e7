import { useQuery } from '@tanstack/react-query';
import { type ActiveActor, authorRef } from '#/core/actor';
import { authorsQuery } from '#/core/authors';
import { giveOpinion } from '#/features/reactions/give-opinion';
import type { Opinion } from '#/features/reactions/reaction-counts';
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

  const react = (comment: DiscussedComment, kind: Opinion) =>
    giveOpinion(options, 'comment', comment, actor, kind);

  return { query, comments, authors, friends: actor.kind === 'ACCOUNT' ? friends : [], react };
}
