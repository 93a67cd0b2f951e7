/*
 * Prepares picked pictures as JPEGs that aim to stay within a byte budget. The two resize
 * functions only work out the edit, one keeping the whole picture and the other cropping it to a
 * preset's shape. Both hand it to `encodeWithinBudget`, which applies the edit once and then
 * encodes the result repeatedly at falling quality.
 */
import { editImage } from '#/platform/image-editor';
import type { ImageEdit } from '#/platform/image-types';

export interface CompressionPolicy {
  startQuality: number;
  /** The size that an encoding should stay within, in bytes. */
  maxBytes: number;
}

const POLICIES = {
  PROFILE: { startQuality: 0.8, maxBytes: 350_000 },
  PAGE: { startQuality: 0.5, maxBytes: 800_000 },
  SCANNER: { startQuality: 0.75, maxBytes: 600_000 },
  SUPPORT: { startQuality: 0.75, maxBytes: 600_000 },
} satisfies Record<string, CompressionPolicy>;

export type CompressionPolicyName = keyof typeof POLICIES;

export const compressionPolicy = (name: CompressionPolicyName): CompressionPolicy => POLICIES[name];

export const MIN_QUALITY = 0.2;
/**
 * Counts the tries after the first encoding, so there are at most five in all.
 */
export const MAX_COMPRESSION_ATTEMPTS = 4;
/**
 * From 0.8, four steps lead through 0.65, 0.5 and 0.35 to exactly `MIN_QUALITY`.
 */
const QUALITY_STEP = 0.15;

export const MAX_COVER_IMAGE_DIMENSION = 1600;
export const MAX_SCANNER_IMAGE_DIMENSION = 1600;
export const MAX_SUPPORT_IMAGE_DIMENSION = 1600;

export interface ImagePreset {
  name: string;
  width: number;
  height: number;
}

export const AVATAR_IMAGE_PRESET: ImagePreset = { name: 'AVATAR', width: 512, height: 512 };
export const PRODUCT_IMAGE_PRESET: ImagePreset = { name: 'PRODUCT', width: 1080, height: 1080 };

export interface CompressedImage {
  uri: string;
  base64: string;
  width: number;
  height: number;
  mimeType: 'image/jpeg';
  bytes: number;
}

/**
 * Four characters carry three bytes. Padding is counted as data, so the estimate can be up to two
 * bytes high.
 */
const estimateBase64Bytes = (base64: string) => Math.ceil((base64.length * 3) / 4);

// Avoids rounding errors of floating-point steps.
const lower = (quality: number) =>
  Math.max(MIN_QUALITY, Math.round((quality - QUALITY_STEP) * 100) / 100);

/** Encodes at ever lower quality until the picture fits; the last try counts even if it doesn't. */
async function encodeWithinBudget(
  uri: string,
  edit: ImageEdit,
  policy: CompressionPolicyName,
): Promise<CompressedImage> {
  const { startQuality, maxBytes } = compressionPolicy(policy);
  const image = await editImage(uri, edit);
  // The edited picture is held across all encodings, and `finally` gives it back on success and
  // failure alike.
  try {
    let quality = startQuality;
    let encoded = await image.encode(quality);
    let base64 = encoded.base64;
    if (!base64) {
      throw new Error('ERR-CONTENT-007: le traitement de l’image n’a produit aucune donnée');
    }
    for (let attempt = 0; attempt < MAX_COMPRESSION_ATTEMPTS; attempt++) {
      // At the lowest quality another try would only repeat the same encoding.
      if (estimateBase64Bytes(base64) <= maxBytes || quality <= MIN_QUALITY) break;
      quality = lower(quality);
      const smaller = await image.encode(quality);
      // A later try without data is no failure: the last good encoding is kept, even if it is over
      // the budget.
      if (!smaller.base64) break;
      encoded = smaller;
      base64 = smaller.base64;
    }
    // The size comes from the encoding itself, not from the requested edit.
    const { width, height } = encoded;
    const bytes = estimateBase64Bytes(base64);
    return { uri: encoded.uri, base64, width, height, mimeType: 'image/jpeg', bytes };
  } finally {
    image.release();
  }
}

/** Scales a picture down, never up, until its longer side fits. */
export function resizeToNearestPreset(
  uri: string,
  width: number,
  height: number,
  policy: CompressionPolicyName = 'PROFILE',
  maxDimension = 1440,
): Promise<CompressedImage> {
  // The cap of 1 prevents enlarging. For 3000 by 2000 and a limit of 1600 the scale is 0.533,
  // giving 1600 by 1067.
  const scale = Math.min(1, maxDimension / Math.max(width, height));
  const resize =
    scale < 1
      ? { width: Math.round(width * scale), height: Math.round(height * scale) }
      : undefined;
  return encodeWithinBudget(uri, { resize }, policy);
}

/** The largest centred part of a picture that has the wanted shape. */
function centredCrop(width: number, height: number, ratio: number): ImageEdit['crop'] {
  if (width / height === ratio) return undefined;
  // A picture that is too wide keeps its full height and loses its sides; one that is too tall
  // keeps its width.
  const wide = width / height > ratio;
  const cropWidth = wide ? Math.round(height * ratio) : width;
  const cropHeight = wide ? height : Math.round(width / ratio);
  // Rounding can lead back to the full size: 853 by 480 at 16:9 gives a height of 479.8, so 480,
  // and nothing to cut.
  if (cropWidth === width && cropHeight === height) return undefined;
  return {
    originX: Math.round((width - cropWidth) / 2),
    originY: Math.round((height - cropHeight) / 2),
    width: cropWidth,
    height: cropHeight,
  };
}

/** Cuts a picture to the preset's shape around its centre, and brings it to the preset's size. */
export function resizeToPreset(
  uri: string,
  width: number,
  height: number,
  preset: ImagePreset,
  policy: CompressionPolicyName = 'PROFILE',
): Promise<CompressedImage> {
  const crop = centredCrop(width, height, preset.width / preset.height);
  // Unlike `resizeToNearestPreset`, this also enlarges small pictures. The crop has already
  // matched the shape, so nothing is visibly stretched.
  const resize = { width: preset.width, height: preset.height };
  return encodeWithinBudget(uri, { crop, resize }, policy);
}
