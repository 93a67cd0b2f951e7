import { expect, it } from 'vitest';
import { nextCase, type Queued } from './queue-order';

const at = (id: string, priority: number, hour: number): Queued => ({
  id,
  priority,
  created_at: `2026-01-01T${hour}:00:00Z`,
});
const queue = [at('a', 3, 10), at('b', 2, 12), at('c', 2, 11), at('d', 0, 14)];

it.each([
  ['a', 3, 10, 'b'],
  ['b', 2, 12, 'c'],
  ['decided', 2, 13, 'b'],
  ['decided', 1, 13, 'd'],
  ['d', 0, 14, 'a'],
])('after %s with the priority %i comes %4$s', (id, priority, hour, next) => {
  expect(nextCase(queue, at(id, priority, hour))?.id).toBe(next);
});

it('ends with the last open case', () => {
  expect(nextCase([queue[0]!], queue[0]!)).toBeUndefined();
});
