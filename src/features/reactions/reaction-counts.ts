import { POSITIVE_POST_REACTIONS, type PostReaction } from './reaction-kinds.ts';

/** The numbers under a post, and what the acting identity did to it. */
export interface PostEngagement {
  likeCount: number;
  myReaction: PostReaction | null;
  commentCount: number;
  shareCount: number;
  sharedByMe: boolean;
}

/** What comments and reviews are answered with. */
export type Opinion = 'LIKE' | 'DISLIKE';

export interface OpinionCounts {
  likeCount: number;
  dislikeCount: number;
  myReaction: Opinion | null;
}

/** By the id of the comment or review; one without an entry has `NO_OPINIONS`. */
export type ReactionStats = Record<string, OpinionCounts>;

export const NO_OPINIONS: OpinionCounts = { likeCount: 0, dislikeCount: 0, myReaction: null };

/** Choosing the kind that is already set takes it back. */
export const nextReaction = <K extends string>(current: K | null, chosen: K): K | null =>
  current === chosen ? null : chosen;

const likes = (kind: PostReaction | null) =>
  kind !== null && POSITIVE_POST_REACTIONS.includes(kind) ? 1 : 0;

export function withPostReaction(
  counts: PostEngagement,
  next: PostReaction | null,
): PostEngagement {
  const likeCount = counts.likeCount - likes(counts.myReaction) + likes(next);
  return { ...counts, likeCount, myReaction: next };
}

export function withOpinion(counts: OpinionCounts, next: Opinion | null): OpinionCounts {
  const change = (kind: Opinion) => Number(next === kind) - Number(counts.myReaction === kind);
  return {
    likeCount: counts.likeCount + change('LIKE'),
    dislikeCount: counts.dislikeCount + change('DISLIKE'),
    myReaction: next,
  };
}
