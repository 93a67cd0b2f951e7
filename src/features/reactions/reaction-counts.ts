import type { Database } from '../../core/database.gen.ts';
import { POSITIVE_POST_REACTIONS, type PostReaction } from './reaction-kinds.ts';

export type EngagementRow =
  Database['public']['Functions']['get_post_engagement']['Returns'][number];

/** The numbers under a post, and what the acting identity did to it. */
export interface PostEngagement extends Omit<EngagementRow, 'post_id' | 'my_reaction'> {
  my_reaction: PostReaction | null;
}

export const NO_ENGAGEMENT: PostEngagement = {
  like_count: 0,
  reaction_count: 0,
  my_reaction: null,
  comment_count: 0,
  share_count: 0,
  shared_by_me: false,
};

/** The reactions to comments and reviews. */
export type Opinion = 'LIKE' | 'DISLIKE';

export interface OpinionCounts {
  likeCount: number;
  dislikeCount: number;
  myReaction: Opinion | null;
}

/** By the id of the comment or review; one without an entry has `NO_OPINIONS`. */
export type ReactionStats = Record<string, OpinionCounts>;

export const NO_OPINIONS: OpinionCounts = { likeCount: 0, dislikeCount: 0, myReaction: null };

/** Choosing the current reaction again removes it. */
export const nextReaction = <K extends string>(current: K | null, chosen: K): K | null =>
  current === chosen ? null : chosen;

const likes = (kind: PostReaction | null) =>
  kind !== null && POSITIVE_POST_REACTIONS.includes(kind) ? 1 : 0;

export function withPostReaction(
  counts: PostEngagement,
  next: PostReaction | null,
): PostEngagement {
  const given = (kind: PostReaction | null) => (kind === null ? 0 : 1);
  return {
    ...counts,
    like_count: counts.like_count - likes(counts.my_reaction) + likes(next),
    reaction_count: counts.reaction_count - given(counts.my_reaction) + given(next),
    my_reaction: next,
  };
}

/** Each share counts, also another one of the same post. */
export const withOwnShare = (counts: PostEngagement): PostEngagement => ({
  ...counts,
  share_count: counts.share_count + 1,
  shared_by_me: true,
});

export function withOpinion(counts: OpinionCounts, next: Opinion | null): OpinionCounts {
  const change = (kind: Opinion) => Number(next === kind) - Number(counts.myReaction === kind);
  return {
    likeCount: counts.likeCount + change('LIKE'),
    dislikeCount: counts.dislikeCount + change('DISLIKE'),
    myReaction: next,
  };
}
