/*
 * Follows one message through a chain of choices, each starting from the last result.
 */
import { expect, it } from 'vitest';
import { reactionBadge, withReaction } from './message-reactions';

// Switching moves one count from LIKE to HAHA, so the total stays 2; taking it back leaves 1,
// which is shown without a number.
it('one person has one reaction, and takes it back by choosing it again', () => {
  const before = { reactions: { LIKE: 1 }, my_reaction: null };
  const loved = withReaction(before, 'LIKE');
  expect([loved.my_reaction, reactionBadge(loved)]).toEqual(['LIKE', '❤️ 2']);
  const laughed = withReaction(loved, 'HAHA');
  expect([laughed.my_reaction, reactionBadge(laughed)]).toEqual(['HAHA', '❤️😂 2']);
  const none = withReaction(laughed, 'HAHA');
  expect([none.my_reaction, reactionBadge(none)]).toEqual([null, '❤️']);
  expect(reactionBadge({ reactions: {} })).toBeNull();
});
