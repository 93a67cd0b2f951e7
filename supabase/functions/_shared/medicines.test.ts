/*
 * Checks which texts count as naming a medicine, whatever their accents, case and punctuation.
 */
import { expect, it } from 'vitest';
import { mentionsMedicine } from './medicines';

it.each([
  'PARACÉTAMOL 500',
  "l'hydroquinone",
  'corticostéroïdes',
  'Acide-azélaïque',
  'peroxyde de\nbenzoyle',
  'acide azélaïques',
  'Pilules, Pilule contraceptives',
  'Roaccutane®',
  'ketoconazole2',
])('finds the medicine in %j', (text) => {
  expect(mentionsMedicine(text)).toBe(true);
});

// A term counts only in full and from the start of a word: 'antibio' is too short, and
// '2ketoconazole' begins with a digit.
it.each([
  "Crème à l'acide salicylique, rétinol, niacinamide, un rétinoïde doux",
  'antibio',
  'azélaïque',
  'pilules contraceptives',
  'acides azélaïques',
  '2ketoconazole',
  '',
  null,
  { name: 'paracetamol' },
])('finds none in %j', (text) => {
  expect(mentionsMedicine(text)).toBe(false);
});
