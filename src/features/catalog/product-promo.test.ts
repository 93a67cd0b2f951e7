/*
 * Checks the conversion between what a seller types and the two stored amounts, in both
 * directions. `resolve` runs an enabled entry and shrinks the result to a pair of amounts or a
 * reason, which keeps the table short. The last test sends stored pairs through
 * `describeStoredPromo` and back through `resolve`.
 */
import { expect, it } from 'vitest';
import { describeStoredPromo, promoPercent, resolveProductPromo } from './product-promo';

const resolve = (mode: 'PERCENT' | 'BARRED', enteredPrice: number | undefined, typed: string) => {
  // The same text fills both fields, since only the one that belongs to `mode` is read.
  const texts = { barredText: typed, percentText: typed };
  const result = resolveProductPromo({ enabled: true, mode, enteredPrice, ...texts });
  return result.ok ? [result.price, result.compareAt] : result.reason;
};

it.each([
  ['BARRED', 1000, '1200', [1000, 1200]],
  ['BARRED', 1000, '1000', 'BARRED_NOT_HIGHER'],
  ['BARRED', 1000, '', 'BARRED_NOT_HIGHER'],
  ['BARRED', undefined, '10', 'PRICE_REQUIRED'],
  ['PERCENT', 0, '10', 'PRICE_REQUIRED'],
  ['PERCENT', 1000, '15', [850, 1000]],
  ['PERCENT', 1000, '', 'PERCENT_INVALID'],
  ['PERCENT', 1000, '100', 'PERCENT_INVALID'],
  // Just below 31.5 in floating point.
  ['PERCENT', 45, '30', [31, 45]],
  ['PERCENT', 3, '50', [2, 3]],
  ['PERCENT', 5000, '99', [50, 5000]],
  ['PERCENT', 1, '50', 'PERCENT_TOO_SMALL'],
  ['PERCENT', 10, '1', 'PERCENT_TOO_SMALL'],
  ['PERCENT', 5, '90', 'PERCENT_TOO_SMALL'],
] as const)('%s of %s with "%s" gives %j', (mode, price, typed, expected) => {
  expect(resolve(mode, price, typed)).toEqual(expected);
});

it('leaves the price alone while the promotion is off', () => {
  const off = { enabled: false, mode: 'PERCENT', barredText: '', percentText: '15' } as const;
  expect(resolveProductPromo({ ...off, enteredPrice: 0 })).toEqual({
    ok: true,
    price: 0,
    compareAt: null,
  });
  // `off` has no price at all, which an enabled promotion would refuse with `PRICE_REQUIRED`.
  expect(resolveProductPromo(off)).toEqual({ ok: true, price: undefined, compareAt: null });
});

it('gives back the same amounts when a stored promotion is opened and saved', () => {
  const percents = [
    [850, 1000],
    [8000, 10000],
    [2, 3],
    [31, 45],
    [999, 1500],
    [999, 1000],
    [1, 1000],
  ].map(([price, regular]) => {
    const stored = describeStoredPromo(price!, regular!);
    // 2 of 3 gives 33 percent, and 3 × 0.67 = 2.01 rounds back to 2, so the percentage is kept.
    // 999 of 1500 gives 33 percent too, but that would lead to 1005, so it stays `BARRED`.
    const again =
      stored.mode === 'PERCENT'
        ? resolve('PERCENT', stored.regularPrice, String(stored.percent))
        : resolve('BARRED', price, String(regular));
    expect(again).toEqual([price, regular]);
    return stored.mode === 'PERCENT' ? stored.percent : null;
  });
  expect(percents).toEqual([15, 20, 33, 31, null, null, null]);
  // Both fall outside 1 to 99, which is why these pairs are described as two amounts above.
  expect([promoPercent(999, 1000), promoPercent(1, 1000)]).toEqual([0, 100]);
});
