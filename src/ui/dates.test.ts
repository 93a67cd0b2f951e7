/*
 * Checks the wording of absolute dates, the placeholder for unusable values, the fallbacks for
 * unknown locales and zones, and the limits between the units of relative time. The relative cases
 * pass their own "now", so the clock of the machine has no influence.
 */
import { describe, expect, it } from 'vitest';
import { formatDateTime, formatNumericDate, relativeTimeFrom } from './dates';

const moment = '2026-03-05T14:07:00Z';

describe('formatDateTime', () => {
  it.each([
    ['fr', 'full', 'jeudi 5 mars 2026 à 14:07'],
    ['fr', 'date', 'jeudi 5 mars 2026'],
    ['fr', 'short', '5 mars 2026, 14:07'],
    ['en', 'longDate', '5 March 2026'],
    ['en', 'shortDate', '5 Mar 2026'],
  ] as const)('writes %s %s', (locale, preset, text) => {
    expect(formatDateTime(moment, locale, preset, 'UTC')).toBe(text);
  });

  it.each([null, undefined, '', 'yesterday', Number.NaN, new Date('x')])(
    'has no date for %s',
    (value) => {
      expect(formatDateTime(value, 'fr')).toBe('—');
      expect(formatNumericDate(value, 'fr')).toBe('—');
    },
  );

  it('falls back to French and the device’s zone for a locale or zone it does not know', () => {
    // No zone is given here, so this is the text in the device's zone, which both fallbacks have
    // to match.
    const french = formatDateTime(moment, 'fr', 'date');
    expect(formatDateTime(moment, 'not a locale', 'date')).toBe(french);
    // A bad zone costs the language too: the result is French although "en" is known.
    expect(formatDateTime(moment, 'en', 'date', 'Mars/Olympus')).toBe(french);
  });
});

it.each([
  ['fr', '13/01/2027'],
  ['en', '13/01/2027'],
])('writes the day first in figures, in %s', (locale, text) => {
  // Built from local parts, because the figures are written in the device's zone.
  expect(formatNumericDate(new Date(2027, 0, 13), locale)).toBe(text);
});

describe('relativeTimeFrom', () => {
  const minute = 60_000;
  const hour = 60 * minute;
  const day = 24 * hour;
  // Each unit is rounded down from the one before: 35 days less an hour are 34 whole days, so 4
  // weeks. A moment still to come counts as "now".
  it.each([
    [-hour, 'now', 0],
    [59_999, 'now', 0],
    [minute, 'minutes', 1],
    [119 * minute, 'hours', 1],
    [2 * day - minute, 'days', 1],
    [7 * day, 'weeks', 1],
    [35 * day - hour, 'weeks', 4],
    [35 * day, 'date', 0],
  ])('%i ms ago is %s %i', (elapsed, unit, value) => {
    expect(relativeTimeFrom(moment, Date.parse(moment) + elapsed)).toEqual({ unit, value });
  });

  it('leaves an unreadable moment to the date', () => {
    expect(relativeTimeFrom('x', 0).unit).toBe('date');
  });
});
