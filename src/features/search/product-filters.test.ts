/*
 * Checks that unticked or blank fields filter nothing, and that typed percentages are cleaned and
 * capped.
 */
import { expect, it } from 'vitest';
import { filtersOf, NO_FILTERS, typeThreshold } from './product-filters';

it('filters by what is ticked alone', () => {
  // The country is filled but never ticked, so it stays null; the city is ticked, but trims to
  // nothing.
  const filled = { ...NO_FILTERS, country: 'Congo', city: ' ', skinTypes: ['SECHE'] };
  expect(filtersOf(filled)).toBeUndefined();
  expect(filtersOf({ ...filled, ticked: ['city', 'skinTypes', 'discount'] })).toEqual({
    country: null,
    city: null,
    brand: null,
    skinTypes: ['SECHE'],
    ageGroups: null,
    discount: { comparator: 'GTE', threshold: null },
  });
});

it.each([
  ['30', '30', 30],
  ['250', '250', 100],
  ['1234', '123', 100],
  ['a5 %', '5', 5],
  ['%', '', null],
])('takes %s for a percentage', (text, typedThreshold, threshold) => {
  expect(typeThreshold(text)).toEqual({ typedThreshold, threshold });
});
