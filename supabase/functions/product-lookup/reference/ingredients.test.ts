/*
 * Pins down how ingredient lists are parsed, when two names count as one ingredient, and when two
 * lists may be compared at all. The parsing cases come first because the later ones build on
 * parsed entries. Many cases guard against false alarms: translations, colorant numbers, partial
 * readings and dose tables must not look like changed ingredients.
 */
import { describe, expect, it } from 'vitest';
import { compareIngredientLists, parseIngredientList, sameIngredient } from './ingredients';

const labels = (...list: unknown[]) => parseIngredientList(list).map(({ label }) => label);
/**
 * Only for labels that parsing keeps as one entry; a colorant would give undefined.
 */
const entry = (label: string) => parseIngredientList([label])[0]!;

describe('reading a list', () => {
  it('is the same whole or ingredient by ingredient', () => {
    // One string with the heading, several separators, footnote stars and a "may contain" part,
    // which is cut off with all that follows it.
    const whole =
      'Ingrédients : AQUA / WATER, Glycerin • Parfum**; Citric Acid.[+/- CI 77891, Mica]';
    const expected = ['AQUA / WATER', 'Glycerin', 'Parfum', 'Citric Acid'];
    expect(labels(whole)).toEqual(expected);
    // Everything after the expected names must vanish: a non-string, a colorant, marks for unread
    // text, a formula code and a six-digit batch number.
    expect(
      labels(...expected, 7, 'CI 77891', '[illisible]', '???', 'F.I.L. B12', '123456 X'),
    ).toEqual(expected);
    expect(labels('Inactive Ingredients: Water, Glycerin')).toEqual(['Water', 'Glycerin']);
  });

  it.each([
    ...['CI 19140', 'C.I. 19140', 'Yellow 5', 'Yellow 5 (CI 19140)', 'FD&C Yellow No. 5'],
    ...['D&C Red No. 33 (CI 17200)', 'Ext. D&C Violet #2', 'Blue 1 Lake', 'Red 40/Rouge 40'],
    ...['Jaune 5', 'Acid Yellow 23'],
  ])('takes %s for a colorant', (name) => {
    expect(labels(name)).toEqual([]);
  });

  // A colour word needs a number after it to be a colorant, so "Red Clay" stays. Titanium dioxide
  // is kept too, and is matched with its colour number only when lists are compared.
  it('takes no other ingredient for a colorant', () => {
    const others = ['Red Clay', 'Green Tea Extract', 'Orange Oil', 'Titanium Dioxide'];
    expect(labels(...others)).toEqual(others);
  });
});

// The tolerance grows with the shorter name: none below 6 characters ("Talc", "Talk"), one below
// 12, two from there on. Swapped letters cost two, so "Niacinmaide" with its 11 fails, while
// "Butyrospernum Parki" passes with one changed and one missing letter. Numbers must agree
// exactly, which keeps PEG-40 and PEG-100 apart.
it.each([
  ['Aqua', 'WATER/AQUA', true],
  ['Aqua', 'Water (Eau)', true],
  ['Parfum', 'Fragrance', true],
  ['Butyrospermum Parkii Butter', 'Butyrospermum Parkii (Shea) Butter', true],
  ['Paraffinum Liquidum', 'Mineral Oil', true],
  ['Butyl Methoxydibenzoylmethane', 'Avobenzone (3%)', true],
  ['Butyrospermum Parkii Butter', 'Shea Butter', true],
  ['Niacinamide', 'Niacinamide 10%', true],
  ['Tocopherol', 'Tocopheryl Acetate (Vitamin E)', false],
  ['Glycerin', 'Glycerine', true],
  ['Niacinamide', 'Niacinmaide', false],
  ['Butyrospermum Parkii', 'Butyrospernum Parki', true],
  ['Petrolatum', 'White Petrolatum USP', true],
  ['Aloe Barbadensis Leaf Juice', 'Aloe Vera', true],
  ['Alcohol Denat.', 'SD Alcohol 40-B', true],
  ['Talc', 'Talk', false],
  ['PEG-40 Stearate', 'PEG-100 Stearate', false],
  ['Prunus Amygdalus Dulcis Oil', 'Amygdalus Dulcis Oil', true],
  ['Citric Acid', 'Acid', false],
])('%s and %s are one ingredient: %s', (one, other, same) => {
  // Checked both ways round, since a lost first word may be on either side.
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
    // An incomplete packaging list can't prove that something is missing, but what was read on it
    // can still be an addition.
    expect(compareIngredientLists(official, packaging, false)).toEqual({
      ...difference,
      missingOnPackaging: [],
    });
  });

  // A colorant may stand under its name on one side and its number on the other. The numbers are
  // looked up in the raw text, so those after "May contain" still count.
  it.each([
    ['Yellow 5 (CI 19140)', 'CI 19140'],
    ['Yellow 5', 'CI 19140'],
    ['Tartrazine (CI 19140)', 'CI 19140'],
    ['Titanium Dioxide', 'CI 77891'],
    ['Titanium Dioxide (CI 77891)', 'Titanium Dioxide'],
    ['Iron Oxides (CI 77491, CI 77492)', 'May contain: CI 77491, CI 77492'],
  ])('finds no difference between %s and %s', (one, other) => {
    for (const [here, there] of [
      [one, other],
      [other, one],
    ]) {
      expect(compareIngredientLists([...official, here], [...official, there], true)).toMatchObject(
        { missingOnPackaging: [], addedOnPackaging: [] },
      );
    }
  });

  // The Chinese and Arabic lists each keep three entries with Latin letters, just enough against
  // six to pass the length check, so it is the script check that has to reject them.
  const inOtherLanguages = [
    ['French', 'Eau, Glycérine, Niacinamide, Acide citrique, Huile de coco, Parfum'],
    ['Spanish', 'Agua, Glicerina, Niacinamida, Ácido cítrico, Aceite de coco, Perfume'],
    ['Portuguese', 'Água, Glicerina, Niacinamida, Ácido cítrico, Óleo de coco, Perfume'],
    ['German', 'Wasser, Glyzerin, Niacinamid, Zitronensäure, Kokos-Öl, Parfüm'],
    ['Vietnamese', 'Nước, Glycerin, Niacinamide, Axit citric, Dầu dừa, Hương liệu'],
    ['Chinese', '水、甘油、烟酰胺、PEG-40 氢化蓖麻油、EDTA 二钠、C12-15 醇苯甲酸酯'],
    ['Arabic', 'ماء، جلسرين، نياسيناميد، PEG-40 زيت الخروع، EDTA ثنائي الصوديوم، PEG-7 عطر'],
  ];
  it.each(inOtherLanguages)('proves nothing by a list in %s', (_, list) => {
    const latin = [...official, 'Citric Acid', 'Cocos Nucifera Oil'];
    // Compared word for word, a translated list would seem to lack nearly everything, so null is
    // expected and not a list of differences.
    expect(compareIngredientLists(latin, [list], true)).toBeNull();
    expect(compareIngredientLists([list], latin, true)).toBeNull();
  });

  it('compares two lists in the same other language, and those that only translate', () => {
    const [, list = ''] = inOtherLanguages[0]!;
    expect(compareIngredientLists([list], [`${list}, Hydroquinone`], true)).toMatchObject({
      missingOnPackaging: [],
      addedOnPackaging: ['Hydroquinone'],
    });
    // A name counts as foreign only if each of its "/" parts does, and brackets are ignored, so
    // this list still passes for Latin and English.
    const bilingual = ['Aqua (Eau)', 'Glycerin', 'Hydroquinone', 'Citric Acid/Acide citrique'];
    expect(compareIngredientLists(official, bilingual, false)?.addedOnPackaging).toContain(
      'Hydroquinone',
    );
  });

  // The limits: at least 3 entries, the longer list at most twice the shorter (3 against 7 fails),
  // and doses in fewer than half of the entries (2 of 4 fails).
  it.each([
    ['too short', ['Aqua', 'Parfum'], packaging],
    ['of too different lengths', official.slice(0, 3), [...packaging, 'Talc', 'Mica', 'Zinc']],
    ['doses', ['Zinc 5 mg', 'Fer 10%', 'Aqua', 'Parfum'], packaging],
  ])('gives up on lists that are %s', (_, one, other) => {
    expect(compareIngredientLists(one, other, true)).toBeNull();
  });
});
