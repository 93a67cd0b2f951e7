/*
 * Checks the reading of a model's answer: what is refused outright, what is dropped from an
 * accepted one, and when the rest counts as complete. The cases vary one full sample answer, so
 * each result comes down to the part that was changed.
 */
import { describe, expect, it } from 'vitest';
import { isCompleteSkinReport, parseSkinAnalysisOutput } from './analysis-output';

const step = { step: 'Nettoyer', instruction: 'Masse', reason: 'Sébum', frequency: '' };
const product = (name: string) => ({
  ...{ brand: 'Ndolo', name, step: 'Nettoyer', moment: 'MORNING', benefit: 'Apaise' },
});
/**
 * Has all that a complete report needs. Optional parts such as `keyConcerns` and `tips` are
 * absent, and `goldenRules` is empty, which shows that neither prevents completeness.
 */
const ANSWER = {
  sufficientForAnalysis: true,
  confidence: 1,
  insufficientReason: null,
  hydration: 'Bonne',
  texture: 'Lisse',
  mainConcern: 'Taches',
  advice: 'Protège-toi',
  skinType: 'Mixte',
  dermatologistMessage: 'Bonjour Docteur',
  visibleSigns: [{ label: 'Taches', detail: 'Joues' }],
  treatmentGoals: [{ title: 'Unifier', detail: 'Peu à peu' }],
  activesToFavor: [{ name: 'Niacinamide', role: 'Unifie' }],
  goldenRules: [],
  morningRoutine: [step],
  eveningRoutine: [step],
  brandOptions: [{ brand: 'Ndolo', why: 'Douce', products: [product('Gel')] }],
};
/**
 * Lacks both fields, so each case below puts one back and misses only the other.
 */
const { advice, visibleSigns, ...incomplete } = ANSWER;

describe('a model’s answer', () => {
  it.each([
    ['a list', [ANSWER]],
    ['a confidence above 1', { ...ANSWER, confidence: 1.01 }],
    ['a confidence in letters', { ...ANSWER, confidence: '0.5' }],
    ['no advice', { ...incomplete, visibleSigns }],
    ['no signs', { ...incomplete, advice }],
  ])('with %s is none', (_, answer) => {
    expect(parseSkinAnalysisOutput(answer)).toBeNull();
  });

  it('is complete with all that was paid for', () => {
    // The `!` holds because none of these changes makes the parser refuse the answer: they only
    // empty a part.
    const isComplete = (more: object) =>
      isCompleteSkinReport(parseSkinAnalysisOutput({ ...ANSWER, ...more })!);
    expect(isComplete({})).toBe(true);
    expect(isComplete({ advice: ' ' })).toBe(false);
    expect(isComplete({ treatmentGoals: undefined })).toBe(false);
    expect(isComplete({ dermatologistMessage: 'Elle prend du Roaccutane.' })).toBe(false);
  });

  it('loses what names a medicine or an address', () => {
    // The first brand loses its only product and goes with it; the second keeps one of two.
    const read = parseSkinAnalysisOutput({
      ...ANSWER,
      skinType: 'Peau sous Différine',
      keyConcerns: ['Taches', 'Hydroquinone'],
      treatmentGoals: [{ title: 'Unifier', detail: 'Vois peau-saine.fr/conseils' }],
      morningRoutine: [step, { ...step, frequency: 'avec la cortisone' }],
      brandOptions: [
        { brand: 'A', why: 'b', products: [product('Epiduo gel')] },
        { brand: 'Ndolo', why: 'Douce', products: [product('Finacea'), product('Gel')] },
      ],
    });
    // Fields not named here are ignored, but lists must match in length, so a leftover entry would
    // fail the test.
    expect(read).toMatchObject({
      skinType: null,
      keyConcerns: ['Taches'],
      treatmentGoals: [],
      morningRoutine: [{ step: 'Nettoyer', frequency: null }],
      brandOptions: [{ products: [{ name: 'Gel' }] }],
    });
  });
});
