import { expect, test } from 'vitest';
import { isSafeReturnPath } from './return-path';

test.each([
  ['/(app)/(me)/profile?tab=1', true],
  ['/été', true],
  ['', false],
  [undefined, false],
  ['cart', false],
  ['//evil.example', false],
  ['/\\evil.example', false],
  ['/\t/evil.example', false],
  ['/cart\n', false],
  ['/signin?returnTo=/signin', false],
  ['/(auth)/signup', false],
  ['/signing', true],
])('%j: %s', (path, safe) => {
  expect(isSafeReturnPath(path)).toBe(safe);
});
