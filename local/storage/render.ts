/*
 * Checks the parameters of a picture request and makes the resized picture, keeping recent results
 * in memory. Query values pass through transformOf into a Transform; renderPicture looks for a
 * kept result, and otherwise reads the stored bytes and has render change them.
 */
import { z } from 'zod';
import type { Backend } from '../backend.ts';
import { readBytes } from './bytes.ts';
import { objectNotFound, StorageError } from './errors.ts';
import type { StoredObject } from './serve.ts';

/**
 * Query values are strings, so "480" is coerced to 480. A side left out stays undefined, and sharp
 * derives it from the proportions.
 */
const size = z.coerce.number().int().min(1).max(2500).optional();

/** What the hosted service may be asked to make of a picture. */
export const Transform = z.object({
  width: size,
  height: size,
  resize: z.enum(['cover', 'contain', 'fill']).default('cover'),
  quality: z.coerce.number().int().min(20).max(100).default(80),
  format: z.literal('origin').optional(),
});
export type Transform = z.infer<typeof Transform>;

export function transformOf(parameters: URLSearchParams): Transform {
  const { data, error } = Transform.safeParse(Object.fromEntries(parameters));
  if (data) return data;
  const [issue] = error.issues;
  throw new StorageError(
    400,
    'invalid_request',
    `querystring/${issue!.path.join('/')}: ${issue!.message}`,
  );
}

interface Rendered {
  bytes: Uint8Array;
  type: string;
}

/**
 * In sharp, "contain" pads to the full box while "inside" only fits within it: 1600 by 800 asked
 * into 100 by 100 gives 100 by 50.
 */
const FIT = { cover: 'cover', contain: 'inside', fill: 'fill' } as const;

async function render(source: Uint8Array, transform: Transform, webp: boolean): Promise<Rendered> {
  const { default: sharp } = await import('sharp');
  const { width, height, resize, quality } = transform;
  // Without an angle, rotate applies the camera's orientation mark, so width and height count for
  // the upright picture.
  let picture = sharp(source)
    .rotate()
    .resize({ width, height, fit: FIT[resize], withoutEnlargement: true });
  // With force off, each setting counts only if the picture already has that format; otherwise the
  // last call would make everything PNG.
  if (webp) picture = picture.webp({ quality });
  else picture = picture.jpeg({ quality, force: false }).png({ quality, force: false });
  const { data, info } = await picture.toBuffer({ resolveWithObject: true });
  return { bytes: data, type: `image/${info.format}` };
}

const MOST_KEPT = 500;
const kept = new WeakMap<Backend, Map<string, Promise<Rendered>>>();

/** The stored picture in the wanted size, as WebP for those who take it. Made once. */
export async function renderPicture(
  backend: Backend,
  object: StoredObject,
  transform: Transform,
  accepted: string,
): Promise<Rendered> {
  const pictures = kept.get(backend) ?? new Map<string, Promise<Rendered>>();
  kept.set(backend, pictures);
  const webp = transform.format !== 'origin' && accepted.includes('image/webp');
  // An upload gets a new version, so a replaced picture never meets an old entry.
  const key = JSON.stringify([object.version, transform, webp]);
  const known = pictures.get(key);
  if (known) return known;
  const source = await readBytes(backend, object.version);
  if (!source) throw objectNotFound();
  const made = render(source, transform, webp).catch(() => {
    throw new StorageError(422, 'InvalidRequest', 'The source is no picture that can be changed');
  });
  pictures.set(key, made);
  // A failure isn't kept, so a later request tries again.
  made.catch(() => pictures.delete(key));
  // A Map iterates in insertion order, so the 501st entry pushes out the oldest, however often
  // that was used.
  if (pictures.size > MOST_KEPT) pictures.delete(pictures.keys().next().value!);
  return made;
}
