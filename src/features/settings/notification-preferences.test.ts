import { expect, it } from 'vitest';
import { isGroupOn, PUSH_GROUP_NAMES } from './notification-preferences';

it('all pushes are on until chosen otherwise, but for reactions to messages', () => {
  expect(PUSH_GROUP_NAMES.filter((group) => !isGroupOn([], group))).toEqual(['messageReactions']);
});

it('a group with one push off is off', () => {
  const preferences = [{ category: 'MESSAGE_REQUEST', enabled: false }];
  expect(isGroupOn(preferences, 'messages')).toBe(false);
  expect(isGroupOn([{ category: 'REACTION_MESSAGE', enabled: true }], 'messageReactions')).toBe(
    true,
  );
});
