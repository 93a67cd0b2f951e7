import { expect, test } from 'vitest';
import { partAt } from './part-at';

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
  ['/', false, 'routes/index'],
  ['/', true, 'routes/(app)/(feed)/index'],
  ['/(auth)/signin?returnTo=%2Fcart', false, 'routes/(auth)/signin'],
  ['/(public)/page/maison.nia', false, 'routes/(public)/page/[handle]'],
  ['/(app)/page/7', true, 'routes/(app)/page/[id]/index'],
  ['/post/7#comments', true, 'routes/(app)/(feed)/post/[id]'],
  ['/post/new', true, 'routes/(app)/(feed)/post/new'],
  ['/post', true, undefined],
  ['/screens', true, undefined],
])('%s (signed in: %s) shows %s', (address, isSignedIn, part) => {
  expect(partAt(address, isSignedIn, PARTS)).toBe(part);
});
