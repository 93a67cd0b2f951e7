/*
 * Pins the boundary of `isLimitReached`: 3 used of 3 counts as reached, 0 of 0 does too, and
 * `unlimited` overrides both numbers.
 */
import { expect, it } from 'vitest';
import { isLimitReached } from './limit-state';

it.each([
  [{ used: 500, limit: 0, unlimited: true }, false],
  [{ used: 2, limit: 3, unlimited: false }, false],
  [{ used: 3, limit: 3, unlimited: false }, true],
  [{ used: 4, limit: 3, unlimited: false }, true],
  [{ used: 0, limit: 0, unlimited: false }, true],
])('%j is reached: %s', (state, reached) => {
  expect(isLimitReached({ ...state, can_upgrade: true })).toBe(reached);
});
