/*
 * Checks the percentages shown for the feed weights and how they shift when one share is set. A
 * helper applies an optional change, then lists the percentages group by group for comparison.
 */
import { expect, it } from 'vitest';
import {
  computeGroupPercentages,
  DIST1_DEFAULT_WEIGHTS,
  DIST1_WEIGHT_GROUPS,
  rebalanceGroupWeights,
  type WeightKey,
} from './feed-weights';

const shares = (key?: WeightKey, percent = 0, weights = DIST1_DEFAULT_WEIGHTS) => {
  const group = DIST1_WEIGHT_GROUPS.find((keys) => keys.some((one) => one === key)) ?? [];
  const changed = key ? rebalanceGroupWeights(weights, key, percent, group) : weights;
  return (key ? [group] : DIST1_WEIGHT_GROUPS).map((keys) =>
    Object.values(computeGroupPercentages(changed, keys)),
  );
};

it('shows each group as its own hundred per cent', () => {
  expect(shares()).toEqual([
    [3.5, 23.5, 30.6, 42.4],
    [22.2, 33.3, 27.8, 16.7],
  ]);
});

// At 99 per cent the views would need a weight of 405.9, but the cap of 20 holds: 20 of 24.1 is
// the 83 expected here.
it.each([
  ['weight_likes', 50, [2.3, 50, 20, 27.7]],
  ['weight_views', 99, [83, 4.1, 5.4, 7.5]],
  ['weight_non_followers', 33, [22.3, 33, 27.9, 16.7]],
  ['weight_city', 10, [24, 36, 30, 10]],
] as const)('%s at %i per cent leaves the others in proportion', (key, percent, expected) => {
  expect(shares(key, percent)).toEqual([expected]);
});

it('gives a factor alone in its group all of it, or nothing', () => {
  // With the other three at 0, a share of 40 per cent becomes a weight of 8, which is still the
  // whole sum.
  const alone = { ...DIST1_DEFAULT_WEIGHTS, weight_views: 0, weight_comments: 0, weight_shares: 0 };
  expect(shares('weight_likes', 40, alone)).toEqual([[0, 100, 0, 0]]);
  expect(shares('weight_likes', 0, alone)).toEqual([[0, 0, 0, 0]]);
});
