/*
 * Fixes the outcomes of ordering two versions, judging an installed version against a policy, and
 * turning a server reply into a policy.
 */
import { expect, test } from 'vitest';
import { compareVersions, evaluateVersionPolicy, parseVersionPolicy } from './version-policy';

test.each([
  ['1.2.3', ' 1.2.10 ', -1],
  ['2.0.0', '1.99.99', 1],
  ['01.2.3', '1.2.3', 0],
  ['1.2', '1.2.0', null],
  ['1.2.3', '1.2.12345', null],
  ['v1.2.3', '1.2.3', null],
  [null, '1.2.3', null],
])('%s against %s', (a, b, order) => {
  // `toBe` tells null from 0, so '1.2' against '1.2.0' has to be incomparable rather than equal.
  expect(compareVersions(a, b)).toBe(order);
});

test.each([
  ['1.4.0', '1.5.0', '1.6.0', 'UPDATE_REQUIRED'],
  ['1.4.0', '1.4.0', '1.4.1', 'UPDATE_AVAILABLE'],
  ['1.4.0', '1.4.0', '1.4.0', 'OK'],
  ['1.6.0', '1.5.0', '1.3.0', 'OK'],
  ['1.4.0', '1.5.0', '1.3.0', 'UPDATE_REQUIRED'],
  [null, '1.5.0', '1.5.0', 'OK'],
])('installed %s, at least %s, newest %s: %s', (installed, minVersion, latestVersion, status) => {
  // In the row with minimum 1.5.0 and newest 1.3.0, the minimum decides, since it is looked at
  // first.
  expect(evaluateVersionPolicy(installed, { minVersion, latestVersion, storeUrl: null })).toBe(
    status,
  );
});

test('a policy needs two versions, and only keeps a secure store link', () => {
  const versions = { min_version: '1.0.0', latest_version: '1.1.0' };
  expect(parseVersionPolicy({ ...versions, store_url: 'http://store' })).toEqual({
    minVersion: '1.0.0',
    latestVersion: '1.1.0',
    storeUrl: null,
  });
  expect(parseVersionPolicy({ ...versions, store_url: 'https://store' })?.storeUrl).toBe(
    'https://store',
  );
  // One unreadable version discards the whole policy, while an unfit store link above only becomes
  // null.
  expect(parseVersionPolicy({ ...versions, latest_version: 'soon' })).toBeNull();
  expect(parseVersionPolicy(null)).toBeNull();
});
