/*
 * Lays changed values over a valid product or range and compares the first complaint of the
 * schema. Most messages carry a number after `ERR-BEAUTY-`, and `firstIssue` picks out just that,
 * so their wording may change without breaking the tables. An expected undefined means that the
 * input is accepted.
 */
import { expect, it } from 'vitest';
import { createProductRangeSchema, createProductSchema } from './product-schema';

const id = crypto.randomUUID();
/**
 * Valid as it stands, so an issue found in a case comes from the values of that case.
 */
const PRODUCT = { pageId: id, name: 'Savon noir', categories: ['SAVON'] };
const RANGE = { pageId: id, name: 'Gamme douce', productIds: [id] };

/** The code of the first issue, its text where it has none, or nothing. */
const firstIssue =
  (schema: typeof createProductSchema | typeof createProductRangeSchema) => (value: object) => {
    const message = schema.safeParse(value).error?.issues[0]?.message;
    return message?.match(/ERR-BEAUTY-(\d+)/)?.[1] ?? message;
  };

// Where a value breaks two rules, the order of the checks decides: -1.5 is neither whole nor
// positive and gives 005, because whole numbers are tested first.
it.each([
  [{ name: 'a' }, '001'],
  [{ name: '#' }, '001'],
  [{ name: 'a'.repeat(151) }, '002'],
  [{ name: '...' }, '040'],
  [{ name: 'Savon\tnoir' }, '040'],
  [{ brand: '' }, undefined],
  [{ brand: 'Marque #1' }, '041'],
  [{ categories: [] }, '016'],
  [{ categories: ['A', 'B', 'C', 'D'] }, '017'],
  [{ categories: [' '] }, 'précise la catégorie'],
  [{ categories: ['Maquillage', 'AUTRE'] }, undefined],
  [{ skinTypes: ['SECHE', 'SECHE'] }, undefined],
  [{ stockQuantity: 2.5 }, '024'],
  [{ stockQuantity: -1 }, '025'],
  [{ priceAmount: 0 }, undefined],
  [{ priceAmount: -1.5 }, '005'],
  [{ priceAmount: -1 }, '006'],
  [{ priceAmount: 1_000_000_000 }, '007'],
  [{ compareAtPriceAmount: 500 }, '008'],
  [{ priceAmount: 500, compareAtPriceAmount: 500 }, '008'],
  [{ priceAmount: 4000, compareAtPriceAmount: 5000 }, undefined],
])('a product with %j: %s', (values, code) => {
  expect(firstIssue(createProductSchema)({ ...PRODUCT, ...values })).toBe(code);
});

it.each([
  [{ name: 'a' }, '018'],
  [{ name: 'Gamme #' }, '042'],
  [{ productIds: [] }, '021'],
  [{ categories: ['A', 'B', 'C', 'D'] }, '047'],
  [{ categories: undefined }, undefined],
])('a range with %j: %s', (values, code) => {
  expect(firstIssue(createProductRangeSchema)({ ...RANGE, ...values })).toBe(code);
});

it('gives back what is written, without blanks around it', () => {
  // The blanks don't count towards the length either: `ab` just reaches the minimum of two.
  expect(createProductSchema.parse({ ...PRODUCT, name: '  ab  ' }).name).toBe('ab');
});
