/*
 * Checks how tracks are built and read, then the real scan script against the limits both stages
 * set.
 */
import { expect, it } from 'vitest';
import { SCAN_PERIOD, scan } from './scan-script';
import { move, track, valueAt } from './track';

it('holds a value between the moves and eases within them', () => {
  const opacity = track(0, move(1000, 400, 1), move(3000, 200, 0));
  // 1200 lies halfway through the first move, hence 0.5; 9000 is past the end and keeps the last
  // value.
  const seen = [0, 1000, 1100, 1200, 1400, 2500, 3200, 9000].map((time) => valueAt(opacity, time));
  expect(seen).toEqual([0, 0, expect.closeTo(0.11, 1), expect.closeTo(0.5, 1), 1, 1, 0, 0]);
});

it('gives the native driver and the browser moments that only go forwards', () => {
  for (const [name, { times }] of Object.entries(scan)) {
    expect(
      times.every((time, i) => i === 0 || time > times[i - 1]!),
      name,
    ).toBe(true);
    expect(times.at(-1), name).toBeLessThanOrEqual(SCAN_PERIOD);
  }
});
