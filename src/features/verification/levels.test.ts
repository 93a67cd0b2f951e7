/*
 * Checks which categories need level 3 for the badge; a null category gets level 2.
 */
import { expect, it } from 'vitest';
import { requiredVerificationLevel } from './levels';

it.each([
  ['BOUTIQUE', 3],
  ['MARQUE', 3],
  ['INFLUENCEUR', 2],
  ['MEDIA', 2],
  [null, 2],
])('a Page of category %s earns its badge with level %i', (category, level) => {
  expect(requiredVerificationLevel(category)).toBe(level);
});
