/*
 * Checks how stored values and signed addresses become addresses that can be loaded, and which of
 * them are refused. The bucket addresses and the resize switch are state of the module, set here
 * before the first test and cleared after the last. The resizing test replaces both, so tests that
 * look up a bucket have to run before it.
 */
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import {
  configureMediaBaseUrls,
  isStoredMediaValue,
  resizedImageUrl,
  resolveImageUrl,
  resolveSignedImageUrl,
  resolveStoredImageUrl,
} from './stored-media';

// The slashes at the end of the address are dropped before the path is joined, so the results
// below have a single one there.
beforeAll(() =>
  configureMediaBaseUrls({ 'post-media': 'https://cdn.test/posts//', 'app-assets': '' }),
);
afterAll(() => configureMediaBaseUrls({}));

// Outer spaces go, and each part of the path is encoded by itself, so its slashes stay.
// "constructor" finds nothing because the buckets are in a Map, and half a surrogate pair can't be
// encoded.
it.each([
  [' post-media/a/b.jpg ', 'https://cdn.test/posts/a/b.jpg'],
  ['post-media/été 1/b#?.jpg', 'https://cdn.test/posts/%C3%A9t%C3%A9%201/b%23%3F.jpg'],
  ['post-media/a//b/', 'https://cdn.test/posts/a//b/'],
  ['post-media/a/../b', 'https://cdn.test/posts/a/../b'],
  ['/post-media/a', undefined],
  ['post-media', undefined],
  ['Post-media/a', undefined],
  ['scanner-media/a', undefined],
  ['app-assets/a', undefined],
  ['constructor/a', undefined],
  ['post-media/http://a', undefined],
  ['post-media/\ud83d', undefined],
  ['https://cdn.test/a', undefined],
  ['', undefined],
  [null, undefined],
  [{ url: 'x' }, undefined],
])('resolves the stored value %j', (value, address) => {
  expect(resolveStoredImageUrl(value)).toBe(address);
});

// After "localhost" a colon or slash must follow, which keeps out hosts that merely begin with
// that name.
it.each([
  [' https://a.test/x?token=1 ', 'https://a.test/x?token=1'],
  ['HTTPS://a', 'HTTPS://a'],
  ['http://localhost:54321/x', 'http://localhost:54321/x'],
  ['http://127.0.0.1/x', 'http://127.0.0.1/x'],
  ['http://a.test/x', undefined],
  ['http://localhost.a.test/x', undefined],
  ['https://', undefined],
  ['https://a/b c', undefined],
  ['data:image/png;base64,AA', undefined],
  ['post-media/a', undefined],
  [7, undefined],
])('takes the signed address %j only when it is secure', (value, address) => {
  expect(resolveSignedImageUrl(value)).toBe(address);
});

it.each([
  ['post-media/a', 'https://cdn.test/posts/a'],
  ['https://a.test/x', 'https://a.test/x'],
  [' file:///a b.jpg', 'file:///a b.jpg'],
  ['http://a.test/x', undefined],
  ['scanner-media/a', undefined],
  [null, undefined],
])('finds the picture %j wherever it is', (value, address) => {
  expect(resolveImageUrl(value)).toBe(address);
});

it('asks for the least size that fills the screen, where the storage can', () => {
  const file = 'https://a.test/sb/storage/v1/object/public/post-media/a%20b.jpg';
  expect(resizedImageUrl(file, 700)).toBe(file);
  // Turns resizing on, and also empties the bucket addresses, since each call replaces both.
  configureMediaBaseUrls({}, true);
  // 820 * 0.95 is 779, so 800 is wide enough; for 1300 it is 1235, above the largest width, and
  // the address stays as it was.
  expect(resizedImageUrl(file, 820)).toBe(
    'https://a.test/sb/storage/v1/render/image/public/post-media/a%20b.jpg?width=800&quality=75&resize=contain',
  );
  // Nothing to gain, or not ours to change.
  expect(resizedImageUrl(file, 1300)).toBe(file);
  const signed = 'https://a.test/storage/v1/object/sign/a/b.jpg?token=x';
  for (const other of [signed, 'https://cdn.test/a.jpg', 'blob:a']) {
    expect(resizedImageUrl(other, 100)).toBe(other);
  }
});

describe('a stored value', () => {
  it.each(['post-media/a.jpg', 'b2/a/b/c'])('may read %j', (value) => {
    expect(isStoredMediaValue(value)).toBe(true);
  });
  it.each(['Post/a', 'post/a b', 'post/../a', 'post/', ' post/a', 'post/a\n', '2b/a', 'a/b://c'])(
    'may not read %j',
    (value) => expect(isStoredMediaValue(value)).toBe(false),
  );
});
