/*
 * Checks how joinThread merges a new read with what is on the screen, case by case in one table.
 */
import { expect, it } from 'vitest';
import { joinThread } from './join-thread';

/**
 * Both ends are included: from(20, 40) gives 21 messages. Times are compared as text, so keep the
 * numbers at two digits.
 */
const from = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, i) => ({
    id: `m${first + i}`,
    created_at: String(first + i),
  }));
const shown = { messages: from(20, 40), hasOlder: true };

// In the fifth case 15 messages fill the limit and m27 is already shown, so m20 to m26 stay in
// front; in the sixth m70 is unknown, so they go.
it.each([
  ['the first read', undefined, from(30, 44), 15, undefined, from(30, 44), true],
  ['a short conversation', undefined, from(41, 44), 15, undefined, from(41, 44), false],
  ['news', shown, from(20, 41), 50, '20', from(20, 41), true],
  ['news below what was added above meanwhile', shown, from(30, 41), 50, '30', from(20, 41), true],
  ['a full read that reaches what is shown', shown, from(27, 41), 15, '20', from(20, 41), true],
  ['a full read that leaves a gap', shown, from(70, 84), 15, '20', from(70, 84), true],
  ['all that was shown is deleted', shown, [], 15, '20', [], true],
])('%s', (_, before, read, limit, since, messages, hasOlder) => {
  expect(joinThread(before, read, since, limit)).toEqual({ messages, hasOlder });
});
