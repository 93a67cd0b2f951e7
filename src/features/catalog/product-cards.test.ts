/*
 * Checks which picture stands for a range and how ratings are written. Photos are built from bare
 * positions, so an expected url such as `p2` names the position that must win.
 */
import { expect, it } from 'vitest';
import { formatRating, rangeCover } from './product-cards';

/** A negative position stands for a photo that moderation has hidden. */
const photos = (...positions: number[]) =>
  positions.map((position) => ({
    position: Math.abs(position),
    url: `p${position}`,
    moderation_action: position < 0 ? ['MASK' as const] : [],
  }));
const item = (position: number, ...own: number[]) => ({
  position,
  products: { product_media: photos(...own) },
});

// In the second case item 0 sorts first but has no photo, so item 1 decides, with 2 before 5.
it.each([
  [photos(3, 1), [item(0, 0)], 'p1'],
  [[], [item(1, 5, 2), item(0)], 'p2'],
  [photos(-1, 4), [], 'p4'],
  [photos(-1), [item(0, -2)], undefined],
  [[], [{ position: 0, products: null }], undefined],
])(
  'takes the first photo to be seen of the range, else of its first product with one',
  (own, items, cover) => {
    expect(rangeCover({ product_range_media: own, product_range_items: items })).toBe(cover);
  },
);

it('rounds ratings up at the half', () => {
  // 4.25 times 10 is 42.5, which `Math.round` takes to 43.
  expect([4.25, 5, 3.94].map(formatRating)).toEqual(['4.3', '5.0', '3.9']);
});
