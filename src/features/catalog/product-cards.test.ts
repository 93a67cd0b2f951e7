import { expect, it } from 'vitest';
import { formatRating, rangeCover } from './product-cards';

const photos = (...positions: number[]) =>
  positions.map((position) => ({ position, url: `p${position}` }));
const item = (position: number, ...own: number[]) => ({
  position,
  products: { product_media: photos(...own) },
});

it.each([
  [photos(3, 1), [item(0, 0)], 'p1'],
  [[], [item(1, 5, 2), item(0)], 'p2'],
  [[], [{ position: 0, products: null }], undefined],
])(
  'takes the first photo of the range, else of its first product with one',
  (own, items, cover) => {
    expect(rangeCover({ product_range_media: own, product_range_items: items })).toBe(cover);
  },
);

it('rounds ratings up at the half', () => {
  expect([4.25, 5, 3.94].map(formatRating)).toEqual(['4.3', '5.0', '3.9']);
});
