/*
 * Checks that a cycle is told in the largest unit that divides it, and that typed text is cut to
 * its digits.
 */
import { expect, it } from 'vitest';
import { cycleIn, typedMinutes } from './cycles';

// 129600 is 3 × 43200, thus three months of 30 days; 90 is no whole number of hours and stays in
// minutes.
it.each([
  [1440, 'automationCycleDays', 1],
  [4320, 'automationCycleDays', 3],
  [20160, 'automationCycleWeeks', 2],
  [129600, 'automationCycleMonths', 3],
  [120, 'automationCycleHours', 2],
  [90, 'automationCycleMinutesUnit', 90],
])('%i minutes are told as %s', (minutes, key, count) => {
  expect(cycleIn(minutes)).toEqual({ key, count });
});

it('keeps six digits of what is typed', () => {
  expect([typedMinutes('a1b2'), typedMinutes('12345678')]).toEqual(['12', '123456']);
});
