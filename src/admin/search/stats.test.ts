/*
 * Checks how the weekly change is rounded and how known and unknown figures are written.
 */
import { expect, it, vi } from 'vitest';
import { formatStat, weekOverWeekPercent } from './stats';

// Importing `stats` also loads the client, so an empty module takes its place.
vi.mock('#/core/client', () => ({}));

it.each([
  [5, 0, null],
  [0, 4, -100],
  [6, 4, 50],
  [1, 3, -67],
  [1, 8, -87],
  [9, 8, 13],
])('%i after %i is a change of %s percent', (current, previous, percent) => {
  expect(weekOverWeekPercent(current, previous)).toBe(percent);
});

it('shows a zero, and a dash for what is not known', () => {
  expect([formatStat(0, String), formatStat(undefined, String)]).toEqual(['0', '—']);
});
