/*
 * Checks that lastHolderOf names an assignment just when it is the single active one of a managing
 * role. The clock is fixed at NOW, with past and future a day to either side, so the cases don't
 * depend on when they run.
 */
import { expect, it } from 'vitest';
import { lastHolderOf } from './role-holders';

const NOW = Date.parse('2026-06-01T12:00:00Z');
const row = (id: string, role_code: string, expires_at: string | null = null) => ({
  id,
  role_code,
  expires_at,
});
const past = '2026-05-31T12:00:00Z';
const future = '2026-06-02T12:00:00Z';

it.each([
  ['the only one who manages roles', [row('a', 'ADMIN'), row('b', 'SUPPORT')], 'a'],
  ['one of two, whoever holds them', [row('a', 'ADMIN'), row('b', 'ADMIN')], undefined],
  ['one beside an expired one', [row('a', 'ADMIN', future), row('b', 'ADMIN', past)], 'a'],
  ['an expired one alone', [row('a', 'ADMIN', past)], undefined],
])('keeps %s: %#', (_, rows, last) => {
  expect(lastHolderOf(rows, ['ADMIN'], NOW)).toBe(last);
});
