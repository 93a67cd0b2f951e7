import { expect, it } from 'vitest';
import { railEnds, railStep } from './rail-steps';

it.each([
  [0, 300, 300, false, false],
  [4, 800, 300, false, true],
  [5, 800, 300, true, true],
  [496, 800, 300, true, false],
])(
  'at %i of %i in a box of %i: left %s, right %s',
  (offset, contentWidth, visibleWidth, left, right) => {
    const ends = railEnds({ offset, contentWidth, visibleWidth });
    expect(ends).toEqual({ canScrollLeft: left, canScrollRight: right });
  },
);

it('steps by most of what is seen, and never by little', () => {
  const step = (visibleWidth: number) => railStep({ offset: 0, contentWidth: 0, visibleWidth });
  expect([step(200), step(500)]).toEqual([200, 400]);
});
