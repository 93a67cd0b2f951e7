import { expect, it } from 'vitest';
import { cleanShareCode, showShareCode } from './share-code';

it.each([
  ['abcde-fgh jk', 'ABCDEFGHJK', 'ABCDE-FGHJK'],
  ['aiblc0d1o', 'ABCD', 'ABCD'],
  ['ABCDE', 'ABCDE', 'ABCDE'],
  ['ABCDEF', 'ABCDEF', 'ABCDE-F'],
  ['ABCDEFGHJKMNPQ', 'ABCDEFGHJK', 'ABCDE-FGHJK'],
])('reads "%s" as %s', (typed, code, shown) => {
  expect(cleanShareCode(typed)).toBe(code);
  expect(showShareCode(code)).toBe(shown);
});
