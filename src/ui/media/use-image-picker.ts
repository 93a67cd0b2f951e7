/*
 * Offers the photo picker in two forms: photos as picked, with their data, and photos made ready
 * for a scan. Both run through `pickFor`, which lets the person choose and then works on one photo
 * after the other. A photo whose work throws is left out and shows in the error state, so a result
 * can be shorter than the choice.
 */
import type { PickedAsset } from '#/platform/image-types';
import { MAX_SCANNER_IMAGE_DIMENSION, resizeToNearestPreset } from './image-compression';
import { hashScannerImage } from './image-hash';
import { type PickRequest, usePhotoPicker } from './use-photo-picker';

/** A photo with its data as picked, which is what its hash is taken of. */
export interface PickedImage {
  uri: string;
  width: number;
  height: number;
  mimeType: string;
  rawBase64: string;
}

/** A photo ready for a scan. */
export interface ScannerPhoto {
  uri: string;
  base64: string;
  mimeType: 'image/jpeg';
  width: number;
  height: number;
  hash: string;
}

function withData({ uri, width, height, mimeType, base64 }: PickedAsset): PickedImage {
  // Thrown inside `prepare`, so it counts as one failed photo and the others go on.
  if (!base64) throw new Error('The photo is empty');
  return { uri, width, height, mimeType: mimeType ?? 'image/jpeg', rawBase64: base64 };
}

export async function processScannerPhoto(image: PickedImage): Promise<ScannerPhoto> {
  // Taken of the data as picked, before resizing, so the hash doesn't depend on how the photo is
  // scaled or compressed.
  const hash = await hashScannerImage(image.rawBase64);
  const { uri, base64, mimeType, width, height } = await resizeToNearestPreset(
    image.uri,
    image.width,
    image.height,
    'SCANNER',
    MAX_SCANNER_IMAGE_DIMENSION,
  );
  return { uri, base64, mimeType, width, height, hash };
}

/** The photo picker of everything that is analysed: scans, and products read from their label. */
export function useImagePicker() {
  const { pick, prepare, ...state } = usePhotoPicker();

  // The request is spread last and may override the quality. `base64` has to stay on, since
  // `withData` refuses a photo without data.
  const pickFor = async <T>(work: (image: PickedImage) => Promise<T>, request: PickRequest) =>
    prepare(await pick({ quality: 0.7, base64: true, ...request }), async (photo) =>
      work(withData(photo)),
    );
  const asPicked = async (image: PickedImage) => image;

  // Null stands for a cancelled choice as well as a failed one; `errorKey` tells them apart.
  const pickFromCamera = async () => (await pickFor(asPicked, { from: 'camera' }))[0] ?? null;
  const pickFromGallery = async () => (await pickFor(asPicked, {}))[0] ?? null;
  const pickMultipleFromGallery = (limit: number) => pickFor(asPicked, { limit });

  const pickScannerPhotos = (limit: number) => pickFor(processScannerPhoto, { limit });
  const captureScannerPhoto = async () =>
    (await pickFor(processScannerPhoto, { from: 'camera' }))[0] ?? null;

  return {
    ...state,
    pickFromCamera,
    pickFromGallery,
    pickMultipleFromGallery,
    pickScannerPhotos,
    captureScannerPhoto,
  };
}
