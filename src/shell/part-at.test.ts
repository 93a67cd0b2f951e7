/*
 * Matches addresses with a small list of part names: groups given or left out, a query or hash at
 * the end, and addresses that no route fits.
 */
import { expect, test } from 'vitest';
import { partAt } from './part-at';

/**
 * `/post/new` fits `post/[id]` too, which stands first here; `post/new` wins because it has fewer
 * variables.
 */
const PARTS = [
  'admin/screens',
  'routes/index',
  'routes/otp',
  'routes/(app)/(feed)/index',
  'routes/(app)/(feed)/post/[id]',
  'routes/(app)/(feed)/post/new',
  'routes/(app)/page/[id]/index',
  'routes/(auth)/signin',
  'routes/(public)/page/[handle]',
];

test.each([
  ['/', 'routes/index'],
  ['/(app)/(feed)?x=1', 'routes/(app)/(feed)/index'],
  ['/(auth)/signin?returnTo=%2Fcart', 'routes/(auth)/signin'],
  ['/(public)/page/maison.nia', 'routes/(public)/page/[handle]'],
  ['/(app)/page/7', 'routes/(app)/page/[id]/index'],
  ['/post/7#comments', 'routes/(app)/(feed)/post/[id]'],
  ['/post/new', 'routes/(app)/(feed)/post/new'],
  ['/post', undefined],
  ['/screens', undefined],
])('%s shows %s', (address, part) => {
  expect(partAt(address, PARTS)).toBe(part);
});
