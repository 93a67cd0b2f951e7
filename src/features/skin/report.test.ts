/*
 * Checks how loose JSON turns into the report on screen: first the cleaning of single texts, then
 * whole reports, with older forms and malformed entries among them. The cases go through the real
 * readers, so a changed limit or a stricter field in report-readers.ts shows up here.
 */
import { describe, expect, it } from 'vitest';
import { brandProductsFor, normalizeSkinReport, withoutSinglePhotoMention } from './report';
import { skinPlainText, skinText } from './report-readers';

/**
 * The yardstick for input that holds nothing usable.
 */
const EMPTY = normalizeSkinReport({});

describe('texts', () => {
  // The last two cases pin the cut at 500. An emoji takes two UTF-16 units, so 499 letters and one
  // emoji make 501; a cut at 500 would leave half of it, and the whole emoji goes instead.
  it.each([
    [' a\tb\u200B\u0000 ', 'a b'],
    ['  \n ', null],
    [7, null],
    ['x'.repeat(700), `${'x'.repeat(500)}…`],
    [`${'x'.repeat(499)}😀`, `${'x'.repeat(499)}…`],
  ])('%j', (value, text) => {
    expect(skinText(value)).toBe(text);
  });

  it('lose their marks where they stand alone', () => {
    expect(skinPlainText('**Taches**  brunes')).toBe('Taches brunes');
    expect(skinPlainText('****')).toBeNull();
  });

  // "Photo 12" must stay, as only the number 1 is meant. "(photo 1)" stays because removing it
  // would leave no text at all.
  it.each([
    ['Rougeurs sur les joues (photo 1).', 'Rougeurs sur les joues.'],
    ['Photo 1 : rougeurs sur le front', 'Rougeurs sur le front'],
    ['Rougeurs visibles sur la photo 1.', 'Rougeurs visibles.'],
    ['Photo 12 : taches', 'Photo 12 : taches'],
    ['(photo 1)', '(photo 1)'],
  ])('of a single photo: %s', (text, shown) => {
    expect(withoutSinglePhotoMention(text)).toBe(shown);
  });
});

describe('a stored report', () => {
  // The last case has fields of an older report but no skin type, and none that the normalised
  // form carries.
  it.each([null, [], 3, 'x', { hydration: 'Bonne', advice: 'Hydrate' }])('%j is empty', (value) => {
    expect(normalizeSkinReport(value)).toEqual(EMPTY);
    expect(EMPTY).toMatchObject({ isDetailed: false, visibleSigns: [], photoCoverage: null });
  });

  it('of an earlier form keeps its routine', () => {
    const step = { step: null, instruction: 'Nettoie', reason: null, frequency: null };
    // The current routine's only step has no instruction, so it is dropped and the older list
    // takes over, where the empty sentence falls away too.
    expect(
      normalizeSkinReport({ morningRoutine: [{ step: 'x' }], routineMorning: ['nettoie', ''] })
        .morningRoutine,
    ).toEqual([step]);
  });

  // A described count is cut down to a whole number within the photos sent, but an unusable sent
  // count voids the pair.
  it.each([
    [
      { sent: 3, described: 5 },
      { sent: 3, described: 3 },
    ],
    [
      { sent: 3, described: 2.7 },
      { sent: 3, described: 2 },
    ],
    [{ sent: 0, described: 0 }, null],
    [{ sent: 2.5, described: 1 }, null],
  ])('covers photos: %j', (photoCoverage, read) => {
    expect(normalizeSkinReport({ photoCoverage }).photoCoverage).toEqual(read);
  });

  it('leaves out what is malformed, and names the photo only among several', () => {
    const product = (moment: string, name = 'Gel (200 ml)') => ({
      ...{ brand: 'Ndolo', name, step: 'Nettoyer/Hydrater', moment, benefit: 'apaise' },
    });
    const report = (sent: number) =>
      normalizeSkinReport({
        photoCoverage: { sent, described: 1 },
        apparentAge: 'SENIOR',
        visibleSigns: [null, { label: 'Rougeurs', detail: 'Visibles sur la photo 1.' }],
        goldenRules: [
          { severity: 'important', text: 'a' },
          { severity: 'IMPORTANT', text: 'évite' },
        ],
        morningRoutine: [{ step: 'Laver', instruction: 'a' }],
        brandOptions: [
          { brand: 'A', why: 'b', products: [product('NOON')] },
          {
            brand: 'Ndolo',
            why: 'douce',
            products: [product('MORNING_AND_EVENING'), product('EVENING', '(200 ml)')],
          },
        ],
      });
    const { visibleSigns, goldenRules, brandOptions, ...rest } = report(1);
    expect(visibleSigns).toEqual([{ label: 'Rougeurs', detail: 'Visibles.' }]);
    expect(report(2).visibleSigns[0]!.detail).toBe('Visibles sur la photo 1.');
    expect(goldenRules).toEqual([{ severity: 'IMPORTANT', text: 'Évite' }]);
    // An unknown age reads as null, and the morning step is dropped for want of a reason.
    expect(rest).toMatchObject({ apparentAge: null, morningRoutine: [] });
    // Brand A's only product has the moment NOON, which isn't known; left without products, the
    // option goes too.
    expect(brandOptions).toHaveLength(1);
    const names = (moment: 'MORNING' | 'EVENING') =>
      brandProductsFor(brandOptions[0]!, moment).map(({ name, step }) => `${name}, ${step}`);
    expect(names('MORNING')).toEqual(['Gel, Nettoyer et hydrater']);
    // The product for both moments counts again here. The other one is named only "(200 ml)" and
    // keeps it, since a name is never emptied.
    expect(names('EVENING')).toHaveLength(2);
  });
});
