/*
 * Checks the code rules as plain functions, without rendering or a server.
 */
import { expect, it } from 'vitest';
import { cleanCode, filterUses, isLabelValid } from './code-rules';

it('keeps of a code what cannot be misread', () => {
  expect(cleanCode('my-shop')).toBe('MYSHP');
  expect(cleanCode('karité2468')).toBe('KART24');
});

it.each([
  ['', true],
  ['   ', true],
  ['Instagram', true],
  ['!!!', false],
  ['a'.repeat(41), false],
])('takes "%s" for a label: %s', (label, valid) => {
  expect(isLabelValid(label)).toBe(valid);
});

it('filters uses by code, time and person at once', () => {
  const now = Date.parse('2026-03-10T12:00:00Z');
  const use = (displayName: string, codeUsed: string, ms: number) => ({
    ...{ accountId: displayName, displayName, handle: 'h', codeUsed, stillFollowing: true },
    usedAt: new Date(now - ms).toISOString(),
  });
  // The edge of a period is included: a use exactly this old passes "7d", and one a millisecond
  // older does not. The fixed `now` keeps this independent of the clock.
  const week = 604_800_000;
  const uses = [
    use('Awa', 'AAAAAA', week),
    use('Awa B', 'BBBBBB', week + 1),
    use('Zoé', 'AAAAAA', 5),
  ];
  const names = (filter: Partial<Parameters<typeof filterUses>[1]>) =>
    filterUses(uses, { code: null, period: 'all', search: '', ...filter }, now).map(
      ({ displayName }) => displayName,
    );
  expect(names({})).toHaveLength(3);
  expect(names({ period: '7d' })).toEqual(['Awa', 'Zoé']);
  expect(names({ code: 'AAAAAA', search: ' AWA ' })).toEqual(['Awa']);
  expect(names({ search: 'bbb' })).toEqual(['Awa B']);
});
