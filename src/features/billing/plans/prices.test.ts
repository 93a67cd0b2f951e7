/*
 * Pins the format of prices and the lookup of a plan's price.
 */
import { expect, it } from 'vitest';
import { planPrice, priceText } from './prices';

it.each([
  [0, '0'],
  [900, '900'],
  [4950, '4\u00a0950'],
  [1_250_000, '1\u00a0250\u00a0000'],
])('%i reads %s', (amount, text) => {
  expect(priceText(amount)).toBe(text);
});

// The one price is for Pages, so PRO for a profile is null, while FREE is 0 without any row.
it('a plan costs what the backend asks, and only those can buy it whose plan it is', () => {
  const prices = [{ code: 'PAGE_PRO', price_amount: 4950 }];
  expect(planPrice(prices, 'PRO', true)).toBe(4950);
  expect(planPrice(prices, 'PRO', false)).toBeNull();
  expect(planPrice(prices, 'FREE', false)).toBe(0);
});
