/*
 * Pins what is kept of the model's reply: when it counts as none, how far it is cut, and which
 * lines go. The helper `reply` starts from a valid reply, so each case states only what differs.
 */
import { expect, it } from 'vitest';
import { parseAssistantReply, withoutMedicineLines } from './reply';

const id = (digit: number | string) => `${String(digit).repeat(8)}-0000-0000-0000-000000000000`;
const reply = (more: object) => parseAssistantReply({ onTopic: true, answer: 'Oui', ...more });

it.each([
  ['blanks', { answer: ' \n' }],
  ['a topic in letters', { onTopic: 'true' }],
  ['no answer', { answer: null }],
  ['a heading above a medicine', { answer: '## Acné\nEssaie Roaccutane.' }],
])('takes %s for no reply', (_, more) => {
  expect(reply(more)).toBeNull();
});

it('keeps nothing of an answer that is off topic', () => {
  const nothing = { onTopic: false, answer: '', productIds: [] };
  expect(reply({ onTopic: false, productIds: [id(1)] })).toEqual(nothing);
});

it('keeps three products and the first 4000 characters', () => {
  // 'x' is dropped before the cut to three, so the fourth entry still gets in and the fifth does
  // not.
  const productIds = [id(1), 'x', id('A'), id(3), id(4)];
  expect(reply({ productIds })?.productIds).toEqual([id(1), id('A'), id(3)]);
  // The emoji takes two units, 4001 in all. A cut at 4000 would split it, so it goes as a whole.
  expect(reply({ answer: `${'x'.repeat(3999)}😀` })?.answer).toHaveLength(3999);
  expect(reply({})?.productIds).toEqual([]);
});

// In the last case the name runs over two lines: no single line gives it away, so both stay and
// only blanks are tidied. `readReply` in the handler turns such an answer down.
it.each([
  [' sans médicament ', ' sans médicament '],
  ['## Acné\n\nPrends de la cortisone.\n\nHydrate.', '## Acné\n\nHydrate.'],
  ['Un acide\nazélaïque\n\n\nOui ', 'Un acide\nazélaïque\n\nOui'],
])('drops the lines that name a medicine: %j', (text, rest) => {
  expect(withoutMedicineLines(text)).toBe(rest);
});
