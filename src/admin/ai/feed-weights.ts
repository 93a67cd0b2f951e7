/** How much each factor counts for the order of the feed, at first. */
export const DIST1_DEFAULT_WEIGHTS = {
  weight_views: 0.15,
  weight_likes: 1,
  weight_comments: 1.3,
  weight_shares: 1.8,
  weight_followers: 2,
  weight_non_followers: 3,
  weight_country: 2.5,
  weight_city: 1.5,
};
export type WeightKey = keyof typeof DIST1_DEFAULT_WEIGHTS;
type Weights = Record<WeightKey, number>;

/** Each group is shown as shares of its own hundred per cent. */
export const DIST1_WEIGHT_GROUPS = [
  ['weight_views', 'weight_likes', 'weight_comments', 'weight_shares'],
  ['weight_followers', 'weight_non_followers', 'weight_country', 'weight_city'],
] as const satisfies WeightKey[][];

const MAX_WEIGHT = 20;

const sumOf = (weights: Weights, keys: readonly WeightKey[]) =>
  keys.reduce((sum, key) => sum + weights[key], 0);

/** The share of each factor of a group, in per cent with one decimal. */
export function computeGroupPercentages(
  weights: Weights,
  group: readonly WeightKey[],
): Partial<Weights> {
  const sum = sumOf(weights, group);
  return Object.fromEntries(
    group.map((key) => [key, sum > 0 ? Math.round((weights[key] / sum) * 1000) / 10 : 0]),
  );
}

/** The weights with which a factor has this share of its group. Only its own changes. */
export function rebalanceGroupWeights(
  weights: Weights,
  key: WeightKey,
  percent: number,
  group: readonly WeightKey[],
): Weights {
  const share = Math.min(Math.max(percent, 0), 99) / 100;
  const others = sumOf(
    weights,
    group.filter((other) => other !== key),
  );
  const raw = others > 0 ? (share * others) / (1 - share) : share * MAX_WEIGHT;
  return { ...weights, [key]: Math.min(Math.round(raw * 100) / 100, MAX_WEIGHT) };
}
