import { expect, it } from 'vitest';
import { type BillingFacts, isSpent, scanTerms } from './scan-billing';

const facts = (given: Partial<BillingFacts>): BillingFacts => ({
  wallet: { balance: 3 },
  costs: [
    { quality: 'GO', cost: 3 },
    { quality: 'GO_DEEP', cost: 4 },
  ],
  prices: [{ quality: 'GO', price_amount: 500 }],
  passes: [],
  ...given,
});
const pass = (id: string, quality: 'GO' | 'GO_DEEP') => ({
  id,
  quality,
  expires_at: null,
  source: 'PURCHASE',
});

it.each([
  ['a balance that just suffices', {}, 'GO', true],
  ['too small a balance', {}, 'GO_DEEP', false],
  ['no known cost', {}, 'GO_PLUS', true],
  ['no wallet', { wallet: null }, 'GO', false],
] as const)('with %s', (_, given, quality, canAfford) => {
  expect(scanTerms(facts(given), quality)).toMatchObject({ pass: null, canAfford });
});

it('pays with the first pass of the chosen quality', () => {
  const passes = [pass('deep', 'GO_DEEP'), pass('soon', 'GO'), pass('later', 'GO')];
  expect(scanTerms(facts({ passes }), 'GO').pass?.id).toBe('soon');
  expect(scanTerms(facts({ passes }), 'GO_PLUS').pass).toBeNull();
});

it('knows a pass as spent once another one would pay', () => {
  const termsWith = (...ids: string[]) =>
    scanTerms(facts({ passes: ids.map((id) => pass(id, 'GO')) }), 'GO');
  const before = termsWith('soon', 'later');
  expect(isSpent(before, before)).toBe(false);
  expect(isSpent(before, termsWith('later'))).toBe(true);
});
