import { expect, test } from 'vitest';
import { maskEmailLocalPart, maskIdentifier } from './identifier-mask';

test.each([
  ['a@x.io', 'a@x.io'],
  ['ab@x.io', '*b@x.io'],
  ['abcd@x.io', '*bcd@x.io'],
  ['abcde@x.io', '*bcde@x.io'],
  ['awa.kone.2@x.io', '******ne.2@x.io'],
  ['@x.io', '@x.io'],
  ['awa', 'awa'],
  ['', ''],
])('the address %s is shown as %s', (email, masked) => {
  expect(maskEmailLocalPart(email)).toBe(masked);
});

test.each([
  ['+24206123456', '••••••••••56'],
  ['12', '12'],
  ['', ''],
])('the identifier %s is shown as %s', (identifier, masked) => {
  expect(maskIdentifier(identifier)).toBe(masked);
});
