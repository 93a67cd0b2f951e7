/*
 * Pins how texts are folded for a search and how a typed text is escaped, once for a LIKE pattern
 * and once for a quoted filter value.
 */
import { expect, it } from 'vitest';
import { containing, matchesSearch, normalizeSearchText, quotePostgrestValue } from './search-text';

it('brings texts into their search form', () => {
  expect(['Éclat Crème', 'İ', 'œuf', '\u0301'].map(normalizeSearchText)).toEqual([
    'eclat creme',
    'i',
    'œuf',
    '',
  ]);
});

// An empty query matches even without fields; `rose ` keeps its trailing space and so misses a
// text that ends in `rose`.
it.each([
  ['', [], true],
  ['ecl', [undefined, 'Éclat'], true],
  ['crème', ['CREME'], true],
  ['rose', [null, ''], false],
  ['rose ', ['eau de rose'], false],
] as const)('"%s" in %j: %s', (query, fields, found) => {
  expect(matchesSearch(query, ...fields)).toBe(found);
});

it('leaves no character of a search with a meaning of its own', () => {
  expect(containing('50%_é\\')).toBe('%50\\%\\_e\\\\%');
  expect(quotePostgrestValue('a"b\\,')).toBe('"a\\"b\\\\,"');
});
