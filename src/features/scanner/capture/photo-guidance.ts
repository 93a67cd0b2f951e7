import type { ScanAction } from '../requests';

interface PhotoExample {
  /** Its texts in the catalog, and its picture's name. */
  key: string;
  file: string;
  /** False for a photo to avoid. */
  good: boolean;
}

export type PhotoExampleSet = 'REAL' | 'STUDIO';

/** What is photographed, as the catalog and the addresses name it. */
export type PhotoKind = 'skin' | 'product';

export const photoKindOf = (action: ScanAction): PhotoKind =>
  action === 'SKIN_ANALYSIS' ? 'skin' : 'product';

/** Of an address: whatever doesn't name products is about skin. */
export const parsePhotoKind = (value: string | string[] | undefined): PhotoKind =>
  (Array.isArray(value) ? value[0] : value) === 'product' ? 'product' : 'skin';

export const PHOTO_TIPS = {
  skin: ['light', 'sharp', 'whole', 'natural'],
  product: ['light', 'sharp', 'text', 'angles'],
} as const satisfies Record<PhotoKind, readonly string[]>;

const good = (key: string, file: string): PhotoExample => ({ key, file, good: true });
const bad = (key: string, file: string): PhotoExample => ({ key, file, good: false });

export const PHOTO_EXAMPLES: Record<PhotoKind, Record<PhotoExampleSet, PhotoExample[]>> = {
  skin: {
    REAL: [
      good('realFront', 'real-front'),
      good('realProfile', 'real-profile'),
      good('realThreeQuarter', 'real-three-quarter'),
      good('realCloseUp', 'real-close-up'),
    ],
    STUDIO: [
      good('front', 'front'),
      good('left', 'left'),
      good('closeUp', 'close-up'),
      bad('backlight', 'bad-backlight'),
      bad('blurry', 'bad-blurry'),
    ],
  },
  product: {
    REAL: [
      good('realTubeFront', 'real-tube-front'),
      good('realTubeBack', 'real-tube-back'),
      good('realTubeDetails', 'real-tube-details'),
      good('realBoxFront', 'real-box-front'),
      good('realBoxBarcode', 'real-box-barcode'),
      good('realBoxQr', 'real-box-qr'),
    ],
    STUDIO: [
      good('front', 'front'),
      good('back', 'back'),
      good('barcode', 'barcode'),
      good('batch', 'batch'),
      good('seal', 'seal'),
      bad('blurry', 'bad-blurry'),
    ],
  },
};

export const examplePicture = (kind: PhotoKind, { file }: PhotoExample) =>
  `app-assets/scanner-examples/${kind}/${file}.webp`;
