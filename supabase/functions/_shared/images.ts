import { Refusal } from './errors.ts';

export interface ImageFile {
  bytes: Uint8Array;
  type: 'image/jpeg' | 'image/png';
  extension: 'jpg' | 'png';
}

const startsWith = (bytes: Uint8Array, start: number[]) =>
  start.every((byte, index) => bytes[index] === byte);

const REFUSALS = {
  tooLarge: 'ERR-MEDIA-003: image trop lourde',
  format: 'ERR-MEDIA-001: seules les images JPG et PNG sont acceptées',
};

/** The picture in a base64 text. Its own first bytes say what it is, whatever the sender says. */
export function readImage(base64: string, maxBytes: number, refusals = REFUSALS): ImageFile {
  // Before decoding, which takes memory.
  if (base64.length > Math.ceil(maxBytes / 3) * 4) {
    throw new Refusal(refusals.tooLarge, 413);
  }
  let text = '';
  try {
    text = atob(base64);
  } catch {
    // Left empty, it is refused below.
  }
  // `Uint8Array.from` takes three times the memory and seconds for a photo, more than a hosted function has.
  const bytes = new Uint8Array(text.length);
  for (let i = 0; i < text.length; i++) bytes[i] = text.charCodeAt(i);
  const image = imageOf(bytes);
  if (!image) throw new Refusal(refusals.format, 415);
  return image;
}

/** These bytes as a picture, if they are one. */
export function imageOf(bytes: Uint8Array): ImageFile | null {
  if (startsWith(bytes, [0xff, 0xd8, 0xff])) return { bytes, type: 'image/jpeg', extension: 'jpg' };
  if (startsWith(bytes, [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a])) {
    return { bytes, type: 'image/png', extension: 'png' };
  }
  return null;
}
