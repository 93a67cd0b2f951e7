/*
 * Tables of addresses drive both helpers: one must refuse whatever leaves the app or leads back to
 * a sign-in screen, the other must strip only the navigator's own parameters.
 */
import { expect, test } from 'vitest';
import { isSafeReturnPath, plainAddress } from './return-path';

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

// `pathway=1` stays because a parameter is dropped only when `=` directly follows one of the
// listed names.
test.each([
  ['/cart', '/cart'],
  ['/cart?from=mail&pathway=1', '/cart?from=mail&pathway=1'],
  ['/cart?pop=true&initial=true&from=mail&state=undefined&path=cart%3Ffrom', '/cart?from=mail'],
  ['/cart?pop=true&state=undefined', '/cart'],
  ['', ''],
])('the plain address of %s is %s', (address, plain) => {
  expect(plainAddress(address)).toBe(plain);
});
