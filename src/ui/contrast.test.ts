/*
 * Checks which text colour is picked for a fill, and when two colours count as distinguishable.
 */
import { expect, it } from 'vitest';
import { getContrastingTextColor, isVisibleOn } from './contrast';

// Grey B3 has a luminance of about 0.451 and B2 about 0.445, either side of the 0.45 limit;
// three-digit "#FFF" gets the dark default.
it.each([
  ['#F5B700', '#1A1A1A'],
  ['#FF8A3D', '#FFFFFF'],
  ['D63384', '#FFFFFF'],
  ['#B3B3B3', '#1A1A1A'],
  ['#B2B2B2', '#FFFFFF'],
  ['#FFF', '#1A1A1A'],
])('writes on %s in %s', (fill, text) => {
  expect(getContrastingTextColor(fill)).toBe(text);
});

it.each([
  ['#8B4A2B', '#FFFFFF', true],
  ['#8B4A2B', '#121212', false],
  ['#F5B700', '#FFFFFF', false],
])('%s on %s can be told apart: %s', (color, background, visible) => {
  expect(isVisibleOn(color, background)).toBe(visible);
});
