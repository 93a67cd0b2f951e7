import { expect, it } from 'vitest';
import type { z } from 'zod';
import {
  createPageSchema,
  stripDisallowedEmailChars,
  stripDisallowedHandleChars,
  updatePageSchema,
} from './page-schema';

const page = {
  handle: 'ma.page_1',
  name: 'Chez Nadège',
  category: 'BOUTIQUE',
  phone: '06 612 34 56',
  address: { street: '', city: 'Abidjan', country: "Côte d'Ivoire" },
};

/** The codes that a change of the sound page fails with, in their order. */
function codesOf(schema: z.ZodType, change: object): string[] {
  const { success, error } = schema.safeParse({ ...page, ...change });
  return success ? [] : error.issues.map(({ message }) => message.match(/\d{3}/)?.[0] ?? message);
}
const address = (part: object) => ({ address: { ...page.address, ...part } });

it.each<[string, object, string[]]>([
  ['capitals in a handle', { handle: 'Ma.Page_1' }, []],
  ['a handle of digits', { handle: '12345' }, ['078']],
  ['a short handle', { handle: 'ab' }, ['001']],
  ['one digit', { handle: '1' }, ['001', '078']],
  ['one letter between blanks', { name: '  a  ' }, ['002']],
  ['a name of 100', { name: 'a'.repeat(100) }, []],
  ['a name of 101', { name: 'a'.repeat(101) }, ['003']],
  ['no category', { category: null }, ['004']],
  ['no phone', { phone: '' }, ['069', '022']],
  ['a phone of 5', { phone: '12345' }, ['022']],
  ['letters in a phone', { phone: 'abcdef' }, ['022']],
  ['no country', address({ country: '' }), ['038', '071']],
  ['a street of 201', address({ street: 'a'.repeat(201) }), ['023']],
  ['a street of blanks', address({ street: '   ' }), ['039']],
  ['20 tags', { beautyTags: Array(20).fill('karité') }, []],
  ['a tag of signs', { beautyTags: ['@@'] }, ['037']],
])('creating a Page with %s', (_, change, codes) => {
  expect(codesOf(createPageSchema, change)).toEqual(codes);
});

it.each<[string, object, string[]]>([
  ['no phone', { phone: '' }, []],
  ['a phone of blanks', { phone: '   ' }, ['022']],
  ['no e-mail', { email: '' }, []],
  ['an e-mail of blanks', { email: '  ' }, ['008']],
  ['no address', { address: undefined }, []],
])('changing a Page to %s', (_, change, codes) => {
  expect(codesOf(updatePageSchema, change)).toEqual(codes);
});

it('names the handle first in an empty form', () => {
  const empty = { handle: '', name: '', phone: '', address: { city: '', country: '' } };
  expect(codesOf(createPageSchema, empty)[0]).toBe('001');
});

it('keeps out what cannot be part of an address or handle', () => {
  expect(stripDisallowedEmailChars('é a+b,%@x.org')).toBe('a+b%@x.org');
  expect(stripDisallowedHandleChars('Ma Boutique!')).toBe('maboutique');
});
