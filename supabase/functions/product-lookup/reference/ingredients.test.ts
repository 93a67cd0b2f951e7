import { describe, expect, it } from 'vitest';
import { compareIngredientLists, parseIngredientList, sameIngredient } from './ingredients';

const labels = (...list: unknown[]) => parseIngredientList(list).map(({ label }) => label);
const entry = (label: string) => parseIngredientList([label])[0]!;

describe('reading a list', () => {
  it('is the same whole or ingredient by ingredient', () => {
    const whole =
      'Ingrédients : AQUA / WATER, Glycerin • Parfum**; Citric Acid.[+/- CI 77891, Mica]';
    const expected = ['AQUA / WATER', 'Glycerin', 'Parfum', 'Citric Acid'];
    expect(labels(whole)).toEqual(expected);
    expect(
      labels(...expected, 7, 'CI 77891', '[illisible]', '???', 'F.I.L. B12', '123456 X'),
    ).toEqual(expected);
  });
});

it.each([
  ['Aqua', 'WATER/AQUA', true],
  ['Aqua', 'Water (Eau)', true],
  ['Parfum', 'Fragrance', true],
  ['Butyrospermum Parkii Butter', 'Butyrospermum Parkii (Shea) Butter', true],
  ['Paraffinum Liquidum', 'Mineral Oil', true],
  ['Tocopherol', 'Tocopheryl Acetate (Vitamin E)', false],
  ['Glycerin', 'Glycerine', true],
  ['Niacinamide', 'Niacinmaide', false],
  ['Butyrospermum Parkii', 'Butyrospernum Parki', true],
  ['Talc', 'Talk', false],
  ['PEG-40 Stearate', 'PEG-100 Stearate', false],
  ['Prunus Amygdalus Dulcis Oil', 'Amygdalus Dulcis Oil', true],
  ['Citric Acid', 'Acid', false],
])('%s and %s are one ingredient: %s', (one, other, same) => {
  expect(sameIngredient(entry(one), entry(other))).toBe(same);
  expect(sameIngredient(entry(other), entry(one))).toBe(same);
});

describe('comparing lists', () => {
  const official = ['Aqua', 'Glycerin', 'Niacinamide', 'Parfum'];
  const packaging = ['Aqua', 'Glycerin', 'Hydroquinone', 'Parfum'];

  it('names what is missing and what was added', () => {
    const difference = { addedOnPackaging: ['Hydroquinone'], officialCount: 4, packagingCount: 4 };
    expect(compareIngredientLists(official, packaging, true)).toEqual({
      ...difference,
      missingOnPackaging: ['Niacinamide'],
    });
    expect(compareIngredientLists(official, packaging, false)).toEqual({
      ...difference,
      missingOnPackaging: [],
    });
  });

  it.each([
    ['too short', ['Aqua', 'Parfum'], packaging],
    ['of too different lengths', official.slice(0, 3), [...packaging, 'Talc', 'Mica', 'Zinc']],
    ['doses', ['Zinc 5 mg', 'Fer 10%', 'Aqua', 'Parfum'], packaging],
  ])('gives up on lists that are %s', (_, one, other) => {
    expect(compareIngredientLists(one, other, true)).toBeNull();
  });
});
