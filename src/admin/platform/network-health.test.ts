/*
 * Checks how shares are written and which hours are listed.
 */
import { expect, it } from 'vitest';
import { latestHours, percent } from './network-health';

// The first case guards the division by zero; the others show the decimal sign following the
// language.
it.each([
  [0, 0, 'fr', '0 %'],
  [1, 3, 'fr', '33,3 %'],
  [1, 3, 'en', '33.3 %'],
])('%d of %d in %s is %s', (part, total, language, text) => {
  expect(percent(part, total, language)).toBe(text);
});

it('lists the last 24 hours of a week, the newest first', () => {
  // Oldest first: the 24th from the end is 167 - 23 = 144.
  const week = Array.from({ length: 168 }, (_, i) => ({ hour: String(i), total: 1, stalled: 0 }));
  const listed = latestHours(week).map(({ hour }) => hour);
  expect([listed.length, listed[0], listed[23]]).toEqual([24, '167', '144']);
});
