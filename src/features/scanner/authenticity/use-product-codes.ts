import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { readBarcodes } from '#/platform/barcodes';
import type { ScannerPhoto } from '#/ui/media/use-image-picker';
import {
  addFoundCodes,
  classifyScannedCode,
  isWorseCode,
  type ProductCodes,
  withoutPhoto,
} from './scanned-codes';

/** The barcode and QR code of a product, read from its photos or with the camera. */
export function useProductCodes() {
  const { t } = useTranslation('scanner');
  const [codes, setCodes] = useState<ProductCodes>({});
  const [error, setError] = useState<string | null>(null);
  const [removed] = useState(() => new Set<string>());

  return {
    codes,
    error,
    /** Looks for codes on photos, in the background: one that can't be read has none. */
    readPhotos: async (photos: readonly ScannerPhoto[]) => {
      // One that was removed may be added again.
      for (const { uri } of photos) removed.delete(uri);
      for (const { uri } of photos) {
        const texts = await readBarcodes(uri).catch(() => []);
        if (!removed.has(uri)) setCodes((known) => addFoundCodes(known, texts, uri));
      }
    },
    forgetPhoto: ({ uri }: ScannerPhoto) => {
      removed.add(uri);
      setCodes((known) => withoutPhoto(known, uri));
    },
    /** What the camera read counts more than what was found before. */
    take: (text: string) => {
      const { kind, value } = classifyScannedCode(text);
      const isKnown = kind !== 'UNRECOGNIZED' && !isWorseCode(value, codes[kind]);
      setError(isKnown ? null : t('authenticity.barcodeScanner.invalidFormat'));
      if (isKnown) setCodes((known) => ({ ...known, [kind]: { value } }));
    },
    clear: (kind: keyof ProductCodes) => {
      setError(null);
      setCodes(({ [kind]: _, ...others }) => others);
    },
  };
}
