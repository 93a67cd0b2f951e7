/*
 * Runs typed text through typedDays and then daysOf, checking both the digits that are kept and
 * the number or error they lead to.
 */
import { expect, it, vi } from 'vitest';
import { daysOf, typedDays } from './decisions';

vi.mock('#/core/client', () => ({}));

it.each([
  ['3 j', '3', 3],
  ['007', '007', 7],
  ['99999', '9999', 9999],
  ['0000', '0000', 'combien ?'],
  ['trois', '', 'combien ?'],
])('"%s" is kept as "%s" and means %s', (typed, kept, meaning) => {
  expect(typedDays(typed)).toBe(kept);
  if (typeof meaning === 'number') expect(daysOf(kept, 'combien ?')).toBe(meaning);
  else expect(() => daysOf(kept, meaning)).toThrow(meaning);
});
