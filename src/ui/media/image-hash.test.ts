/*
 * Checks the handwritten SHA-256 against Node's own, then the two rules built on it: a long text
 * is cut down to its length and a sample, and several hashes become one.
 */
import { createHash } from 'node:crypto';
import { expect, it } from 'vitest';
import { combineImageHashes, hashScannerImage } from './image-hash';

const sha256 = (text: string) => createHash('sha256').update(text, 'latin1').digest('hex');
const photo = (length: number) =>
  Array.from({ length }, (_, i) => String.fromCharCode(65 + ((i * 7) % 26))).join('');

it('hashes as the standard says, around every block boundary', async () => {
  // 55 characters are the most that fit one block with their 9 bytes of padding; 56 need a second
  // block, and 120 a third.
  for (const length of [0, 3, 55, 56, 63, 64, 65, 119, 120, 65_536]) {
    expect(await hashScannerImage(photo(length))).toBe(sha256(photo(length)));
  }
});

it('samples a photo above the limit', async () => {
  // One character above the limit: i * 65537 / 65536 rounds down to i, so just the last character
  // is left out.
  const long = photo(65_537);
  expect(await hashScannerImage(long)).toBe(sha256(`65537:${long.slice(0, 65_536)}`));
  const double = photo(131_072);
  const everySecond = [...double].filter((_, i) => i % 2 === 0).join('');
  expect(await hashScannerImage(double)).toBe(sha256(`131072:${everySecond}`));
});

it('combines hashes in any order and leaves the list alone', async () => {
  const hashes = ['b', 'a', 'c'].map(sha256);
  const copy = [...hashes];
  const combined = await combineImageHashes(hashes);
  expect(hashes).toEqual(copy);
  expect(combined).toBe(await combineImageHashes(hashes.toReversed()));
  expect(combined).toBe(sha256([...hashes].sort().join('')));
  expect(await combineImageHashes([])).toBe(sha256(''));
});
