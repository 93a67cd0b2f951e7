/*
 * Pins the widths at which the column count changes, without a window.
 */
import { expect, it, vi } from 'vitest';
import { columnsAt } from './columns';

vi.mock('react-native', () => ({}));

// The last case shows the tablet default: min(2, 1) is 1.
it.each([
  [1024, 4, undefined, 4],
  [1023, 4, undefined, 2],
  [680, 4, 3, 3],
  [679, 4, 3, 1],
  [1023, 1, undefined, 1],
])('at a width of %i, %i columns (%s on a tablet) are %i', (width, desktop, tablet, columns) => {
  expect(columnsAt(width, desktop, tablet)).toBe(columns);
});
