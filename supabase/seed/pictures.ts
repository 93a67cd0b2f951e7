/*
 * Uploads the demo's pictures and returns a lookup that the other seeding steps use to fill in
 * urls and sizes. The names come from the people, Pages, products and posts themselves, so a
 * picture used there is uploaded without being listed again. A missing file or a failed upload
 * stops the seeding.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Backend } from '../../local/backend.ts';
import { storageOf } from './call.ts';
import { PAGES, PRODUCTS } from './pages.ts';
import { PEOPLE } from './people.ts';
import { POSTS } from './posts.ts';

interface StoredPicture {
  url: string;
  width: number;
  height: number;
}
export type Pictures = (bucket: string, name: string) => StoredPicture;

const media = join(dirname(fileURLToPath(import.meta.url)), 'media');

/** The size that a JPEG's start-of-frame block tells. */
function sizeOf(jpeg: Buffer): { width: number; height: number } {
  let at = 2;
  // Hops from block to block: the marker takes 2 bytes and the length counts itself, so a block of
  // length 16 moves 18 on. It stops at markers C0 to C2; without one, reading past the end throws.
  while (jpeg[at + 1]! < 0xc0 || jpeg[at + 1]! > 0xc2) at += 2 + jpeg.readUInt16BE(at + 2);
  return { height: jpeg.readUInt16BE(at + 5), width: jpeg.readUInt16BE(at + 7) };
}

const WANTED: [bucket: string, names: string[]][] = [
  [
    'profile-media',
    [
      ...PEOPLE.flatMap(({ key, cover, portraitBefore }) => [key, cover, portraitBefore]),
      ...PAGES.flatMap((page) => [page.avatar, page.cover]),
    ].filter((name) => name !== undefined),
  ],
  ['product-media', PRODUCTS.map(({ photo }) => photo)],
  ['post-media', POSTS.flatMap(({ photos }) => photos ?? [])],
];

/** Puts the demo's pictures into storage, and tells where each one lies. */
export async function storePictures(backend: Backend): Promise<Pictures> {
  const storage = storageOf(backend);
  const stored = new Map<string, StoredPicture>();
  for (const [bucket, names] of WANTED) {
    // The set drops repeats, so a shared cover is not uploaded twice to the same path.
    for (const name of new Set(names)) {
      const bytes = readFileSync(join(media, `${name}.jpg`));
      const { error } = await storage
        .from(bucket)
        .upload(`demo/${name}.jpg`, bytes, { contentType: 'image/jpeg', cacheControl: '31536000' });
      if (error) throw error;
      stored.set(`${bucket}/${name}`, { url: `${bucket}/demo/${name}.jpg`, ...sizeOf(bytes) });
    }
  }
  // These go to app-assets under their own folders and are not in the lookup.
  for (const folder of ['scanner-examples/product', 'scanner-examples/skin']) {
    for (const name of readdirSync(join(media, folder))) {
      const bytes = readFileSync(join(media, folder, name));
      const { error } = await storage.from('app-assets').upload(`${folder}/${name}`, bytes, {
        contentType: 'image/webp',
        cacheControl: '31536000',
      });
      if (error) throw error;
    }
  }
  // Only names from WANTED are known, each under its own bucket; others give undefined despite the
  // type.
  return (bucket, name) => stored.get(`${bucket}/${name}`)!;
}
