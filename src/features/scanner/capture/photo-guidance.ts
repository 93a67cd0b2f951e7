import type { TextKey, With } from '#/i18n/text-keys';
import type { ScanAction } from '../requests';

type ExampleKey = With<'hint', TextKey<'scanner', 'photoExamples'>>;

export interface PhotoExample {
  /** Its texts have this key and "title" or "hint". */
  key: ExampleKey;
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
  skin: ['skin.tips.light', 'skin.tips.sharp', 'skin.tips.whole', 'skin.tips.natural'],
  product: ['product.tips.light', 'product.tips.sharp', 'product.tips.text', 'product.tips.angles'],
} as const satisfies Record<PhotoKind, readonly TextKey<'scanner', 'photoTips'>[]>;

const good = (key: ExampleKey, file: string): PhotoExample => ({ key, file, good: true });
const bad = (key: ExampleKey, file: string): PhotoExample => ({ key, file, good: false });

export const PHOTO_EXAMPLES: Record<PhotoKind, Record<PhotoExampleSet, PhotoExample[]>> = {
  skin: {
    REAL: [
      good('skin.items.realFront', 'real-front'),
      good('skin.items.realProfile', 'real-profile'),
      good('skin.items.realThreeQuarter', 'real-three-quarter'),
      good('skin.items.realCloseUp', 'real-close-up'),
    ],
    STUDIO: [
      good('skin.items.front', 'front'),
      good('skin.items.left', 'left'),
      good('skin.items.closeUp', 'close-up'),
      bad('skin.items.backlight', 'bad-backlight'),
      bad('skin.items.blurry', 'bad-blurry'),
    ],
  },
  product: {
    REAL: [
      good('product.items.realTubeFront', 'real-tube-front'),
      good('product.items.realTubeBack', 'real-tube-back'),
      good('product.items.realTubeDetails', 'real-tube-details'),
      good('product.items.realBoxFront', 'real-box-front'),
      good('product.items.realBoxBarcode', 'real-box-barcode'),
      good('product.items.realBoxQr', 'real-box-qr'),
    ],
    STUDIO: [
      good('product.items.front', 'front'),
      good('product.items.back', 'back'),
      good('product.items.barcode', 'barcode'),
      good('product.items.batch', 'batch'),
      good('product.items.seal', 'seal'),
      bad('product.items.blurry', 'bad-blurry'),
    ],
  },
};

export const examplePicture = (kind: PhotoKind, { file }: PhotoExample) =>
  `app-assets/scanner-examples/${kind}/${file}.webp`;
