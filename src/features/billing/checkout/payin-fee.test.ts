import { expect, it } from 'vitest';
import { type PayinFeeTier, resolvePayinFeePercent } from './payin-fee';

const tiers: PayinFeeTier[] = [
  { min_amount: 100, max_amount: 5000, percent: 2 },
  { min_amount: '5001', max_amount: null, percent: '1.5' },
];

it.each<[string, PayinFeeTier[] | null, number, number | null]>([
  ['the upper bound is included', tiers, 5000, 2],
  ['texts are numbers too', tiers, 5001, 1.5],
  ['no upper bound', tiers, 1_000_000, 1.5],
  ['below all tiers the first counts', tiers, 50, 2],
  ['no lower bound is zero', [{ min_amount: null, max_amount: null, percent: 3 }], 0, 3],
  [
    'a tier without an upper bound key covers nothing',
    [...tiers.slice(0, 1), { min_amount: 0, percent: 9 }],
    9000,
    2,
  ],
  ['no number, no fee', [{ min_amount: 0, max_amount: null, percent: 'x' }], 10, null],
  ['none known', null, 10, null],
  ['an empty list', [], 10, null],
])('%s', (_, list, amount, percent) => {
  expect(resolvePayinFeePercent(list, amount)).toBe(percent);
});
