/*
 * Checks the geometry behind the charts with plain numbers and renders nothing. Curve heights are
 * rounded to hundredths and arc starts to tenths of a degree, so floating-point noise doesn't fail
 * them.
 */
import { describe, expect, it } from 'vitest';
import { arcsOf, curveOf, stackOf } from './chart-shapes';

describe('a line chart', () => {
  it.each([
    [
      [180, 210, 205, 240, 260, 255, 300],
      [104, 79.5, 83.58, 55, 38.67, 42.75, 6],
    ],
    [
      [5, 5],
      [104, 104],
    ],
  ])('lays %j out between its edges', (points, heights) => {
    const curve = curveOf(points, 300, 110);
    expect(curve.map(([, y]) => Math.round(y * 100) / 100)).toEqual(heights);
    expect([curve[0]![0], curve.at(-1)![0]]).toEqual([0, 300]);
  });
});

it('a donut’s segments follow each other and fill the circle, empty ones aside', () => {
  const arcs = arcsOf([32, 0, 5, 2, 9].map((value) => ({ value, color: '' })));
  // Of the whole of 48, 32 takes 240°, 5 takes 37.5° and 2 takes 15°.
  expect(arcs.map(({ start }) => Math.round(start * 3600) / 10)).toEqual([0, 240, 277.5, 292.5]);
  expect(arcs.reduce((sum, { share }) => sum + share, 0)).toBeCloseTo(1);
  expect(arcsOf([{ value: 0, color: '' }])).toEqual([]);
});

it('a bar never stands higher than its track, and not at all without a scale', () => {
  const segments = [4, 8].map((value) => ({ value, color: '' }));
  // At 25 for each unit the sum of 12 would reach 300, so the fill stops at 150 while the heights
  // stay uncut.
  expect(stackOf(segments, 6, 150)).toEqual({ fill: 150, heights: [100, 200] });
  expect(stackOf(segments, 0, 150)).toEqual({ fill: 0, heights: [0, 0] });
});
