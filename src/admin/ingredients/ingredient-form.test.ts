/*
 * Checks how typed texts become an entry or a reason, and which message refuses them. The real
 * schemas run; only the translations are replaced.
 */
import { expect, it, vi } from 'vitest';
import { readIngredient, readReason } from './ingredient-form';

// Returns the key itself, so messages of the form can be compared without loading translations.
vi.mock('i18next', () => ({ default: { t: (key: string) => key } }));

const texts = { inciName: ' Aqua ', commonNames: 'Eau, , Water,', description: ' Un solvant. ' };

it('sends names without blanks or empty ones between the commas', () => {
  expect(readIngredient(texts)).toEqual({
    inciName: 'Aqua',
    commonNames: ['Eau', 'Water'],
    description: 'Un solvant.',
  });
  expect(readIngredient({ ...texts, commonNames: ' ' }).commonNames).toEqual([]);
});

// Each change is laid over valid texts. The first breaks two rules, and the INCI name wins because
// it is read before the description.
it.each([
  [{ inciName: 'A', description: '' }, 'ERR-BEAUTY-051: nom INCI requis'],
  [{ inciName: 'Rouge #3' }, /^ERR-BEAUTY-052: nom INCI invalide \(/],
  [{ commonNames: `Eau, ${'a'.repeat(101)}` }, /^texte trop long/],
  [{ description: '  ' }, 'admin:pendingIngredients.catalogTab.descriptionRequired'],
])('refuses %j in the words of its rule', (change, message) => {
  expect(() => readIngredient({ ...texts, ...change })).toThrow(message);
});

it('takes no reason made of blanks', () => {
  expect(readReason(' Allergène ')).toBe('Allergène');
  // A string given to `toThrow` needs to match only part of the message, here the end of the key.
  expect(() => readReason('  ')).toThrow('reasonRequired');
});
