/*
 * Checks that accents and punctuation are dropped, long names cut to 30, and unusable names yield
 * an empty suggestion.
 */
import { expect, it } from 'vitest';
import { suggestHandleFromName } from './suggest-handle';

it.each([
  ['Éclat Doré 24', 'eclatdore24'],
  ["N'Guessan-Koffi_A.", 'nguessankoffia'],
  ['Al', ''],
  ['2024', ''],
  ['Ωμέγα', ''],
  ['a'.repeat(40), 'a'.repeat(30)],
  [undefined, ''],
])('makes %j into %j', (name, handle) => {
  expect(suggestHandleFromName(name)).toBe(handle);
});
