import { expect, test } from 'vitest';
import { deletionDate } from './deletion-date';

test.each([
  [0, 30],
  [29 * 24 + 1, 1],
  [30 * 24, 0],
  [40 * 24, 0],
])('%i hours after the request, %i days are left', (hours, days) => {
  const requestedAt = '2026-01-10T12:00:00Z';
  const now = Date.parse(requestedAt) + hours * 3_600_000;
  expect(deletionDate(requestedAt, now).daysLeft).toBe(days);
});
