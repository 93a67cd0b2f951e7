/*
 * Checks preset ranges, the week grid of a month and the lookup of a day by touch position, the
 * last on the grid that `monthWeeks` builds.
 */
import { expect, it } from 'vitest';
import { dayAt, monthWeeks, presetRange } from './date-range';

it.each([
  [1, 'forward', '2025-03-10', '2025-03-10', '2025-03-10'],
  [7, 'forward', '2025-03-10', '2025-03-10', '2025-03-16'],
  [7, 'backward', '2025-03-10', '2025-03-04', '2025-03-10'],
  [7, 'forward', '2025-12-28', '2025-12-28', '2026-01-03'],
] as const)('%s days %s from %s: %s to %s', (days, direction, today, start, end) => {
  // Late evening in local time: a key taken from UTC could name another day.
  expect(presetRange(days, direction, new Date(`${today}T23:30`))).toEqual({ start, end });
});

it('cuts months into weeks that begin on Monday', () => {
  const march = monthWeeks(new Date(2025, 2, 1));
  // 1 March 2025 is a Saturday, so five blanks and 31 days need six weeks.
  expect([march.length, march[0]!.indexOf('2025-03-01')]).toEqual([6, 5]);
  const february = monthWeeks(new Date(2021, 1, 1));
  expect([february.length, february[0]![0]]).toEqual([4, '2021-02-01']);
});

it('finds the day under a finger, and none beside the month', () => {
  const march = monthWeeks(new Date(2025, 2, 1));
  const under = (x: number, y: number) => dayAt(march, 40, { x, y });
  // 205 / 40 rounds down to column 5, and 10 / 40 to row 0.
  expect(under(205, 10)).toBe('2025-03-01');
  expect(under(0, 45)).toBe('2025-03-03');
  expect([under(10, 10), under(281, 10), under(-1, 45), under(10, 250)]).toEqual(
    Array(4).fill(null),
  );
  expect(dayAt(march, 0, { x: 0, y: 0 })).toBeNull();
});
