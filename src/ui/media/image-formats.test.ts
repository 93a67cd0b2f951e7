/*
 * Checks which picked pictures are accepted, by type or by file ending, and how a selection is
 * split.
 */
import { expect, it } from 'vitest';
import { isAllowedImageAsset, partitionAllowedImages } from './image-formats';

// A given type outweighs the name, and an empty one counts as none. A query after the ending is
// ignored, so "x.gif?name=a.png" is a gif; a fragment isn't.
it.each([
  [{ uri: 'x.webp', mimeType: 'IMAGE/JPEG' }, true],
  [{ uri: 'x.png', mimeType: 'image/webp' }, false],
  [{ uri: 'x.jpg', mimeType: 'image/jpg' }, false],
  [{ uri: 'file:///a.b/x.PNG?size=1', mimeType: '' }, true],
  [{ uri: 'x.jpeg' }, true],
  [{ uri: 'x.gif?name=a.png' }, false],
  [{ uri: 'x.heic' }, false],
  [{ uri: 'x.jpg#top' }, false],
  [{ uri: 'content://media/12' }, false],
])('decides on %j', (asset, allowed) => {
  expect(isAllowedImageAsset(asset)).toBe(allowed);
});

it('keeps the order on both sides', () => {
  const assets = ['a.png', 'b.gif', 'c.jpg', 'd.webp'].map((uri) => ({ uri }));
  const { allowed, rejected } = partitionAllowedImages(assets);
  expect([allowed, rejected].map((side) => side.map(({ uri }) => uri))).toEqual([
    ['a.png', 'c.jpg'],
    ['b.gif', 'd.webp'],
  ]);
});
