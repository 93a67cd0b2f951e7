/*
 * Draws the wanted part of a picture once onto a canvas that already has the final size, then
 * makes a JPEG of that canvas on each `encode` call, so that several qualities can be tried
 * without decoding or scaling again.
 */
import type { EditedImage, ImageEdit } from './image-types';
import { loadImage } from './load-image.web';

const PREFIX = 'data:image/jpeg;base64,';

export async function editImage(uri: string, { crop, resize }: ImageEdit): Promise<EditedImage> {
  const image = await loadImage(uri);
  const part = crop ?? {
    originX: 0,
    originY: 0,
    width: image.naturalWidth,
    height: image.naturalHeight,
  };
  // Without `resize` the cut keeps its own size: one of 800 by 600 gives a canvas of 800 by 600.
  const { width, height } = resize ?? part;
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  const context = canvas.getContext('2d');
  if (!context) throw new Error('This browser cannot draw pictures');
  // A JPEG has no transparency: without this, what is clear in a PNG turns black.
  context.fillStyle = 'white';
  context.fillRect(0, 0, width, height);
  context.imageSmoothingQuality = 'high';
  const { originX, originY } = part;
  context.drawImage(image, originX, originY, part.width, part.height, 0, 0, width, height);
  return {
    encode: async (quality) => {
      const uri = canvas.toDataURL('image/jpeg', quality);
      // A canvas without area gives `data:,`, so after `release` there is no `base64`.
      const base64 = uri.startsWith(PREFIX) ? uri.slice(PREFIX.length) : undefined;
      return { uri, base64, width, height };
    },
    release: () => {
      canvas.width = 0;
    },
  };
}
