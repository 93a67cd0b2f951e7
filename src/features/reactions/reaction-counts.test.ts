import { expect, it } from 'vitest';
import { nextReaction, withOpinion, withPostReaction } from './reaction-counts';
import { emojiForReaction, type PostReaction } from './reaction-kinds';

it.each<[PostReaction | null, PostReaction, number, PostReaction | null]>([
  [null, 'LOVE', 11, 'LOVE'],
  ['SAD', 'LOVE', 11, 'LOVE'],
  ['LOVE', 'HAHA', 10, 'HAHA'],
  ['LOVE', 'ANGRY', 9, 'ANGRY'],
  ['LIKE', 'LIKE', 9, null],
  ['SAD', 'SAD', 10, null],
])('a post with %s, then %s', (myReaction, chosen, likeCount, now) => {
  const before = {
    like_count: 10,
    reaction_count: 20,
    my_reaction: myReaction,
    comment_count: 2,
    share_count: 3,
    shared_by_me: true,
  };
  const after = withPostReaction(before, nextReaction(myReaction, chosen));
  expect(after).toMatchObject({ like_count: likeCount, my_reaction: now, comment_count: 2 });
  expect(after.reaction_count).toBe(20 + Number(now !== null) - Number(myReaction !== null));
  expect(withPostReaction(after, now), 'made twice').toEqual(after);
});

it('moves an opinion from one side to the other and takes it back', () => {
  const liked = { likeCount: 3, dislikeCount: 1, myReaction: 'LIKE' } as const;
  const disliked = withOpinion(liked, nextReaction(liked.myReaction, 'DISLIKE'));
  expect(disliked).toEqual({ likeCount: 2, dislikeCount: 2, myReaction: 'DISLIKE' });
  expect(withOpinion(disliked, nextReaction(disliked.myReaction, 'DISLIKE'))).toEqual({
    likeCount: 2,
    dislikeCount: 1,
    myReaction: null,
  });
});

it('knows no emoji for a kind that posts do not take', () => {
  expect(emojiForReaction('LIKE')).toBe('\u2764\ufe0f');
  expect(emojiForReaction('DISLIKE')).toBeNull();
});
