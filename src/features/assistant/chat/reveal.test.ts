/*
 * Checks how many tokens a reveal shows per tick and how cut-off marks are closed.
 */
import { expect, it } from 'vitest';
import { balancedPartial, revealPlan } from './reveal';

// For 100 words: 199 tokens over 1800 ms, or 60 ticks, gives 3.3, rounded up to 4.
it.each([
  [10, 19, 1],
  [100, 199, 4],
  [400, 799, 8],
])('shows %i words soon', (words, count, perTick) => {
  const plan = revealPlan(Array(words).fill('mot').join(' '));
  expect([plan.tokens.length, plan.perTick]).toEqual([count, perTick]);
});

it.each([
  ['une **peau', 'une **peau**'],
  ['**une** `peau', '**une** `peau`'],
  ['**une `peau', '**une `peau**`'],
  ['une peau', 'une peau'],
])('closes the marks of %j', (text, closed) => {
  expect(balancedPartial(text)).toBe(closed);
});
