import { isProductGtin, isValidGtinFormat, normalizeGtinInput } from '../gtin';

export type ScannedCode =
  { kind: 'GTIN' | 'QR_URL'; value: string } | { kind: 'UNRECOGNIZED'; value?: undefined };

export function classifyScannedCode(text: string): ScannedCode {
  const digits = normalizeGtinInput(text);
  if (isValidGtinFormat(digits)) return { kind: 'GTIN', value: digits };
  return /^https?:\/\//i.test(text) ? { kind: 'QR_URL', value: text } : { kind: 'UNRECOGNIZED' };
}

/** A code of the product, and the photo on which it was found; read by the camera, it has none. */
interface ProductCode {
  value: string;
  photo?: string;
}

export type ProductCodes = Partial<Record<'GTIN' | 'QR_URL', ProductCode>>;

/** Digits that are no barcode's number, as a batch in a QR code, never stand in the place of one that is. */
export const isWorseCode = (value: string, held: ProductCode | undefined): boolean =>
  !!held && isProductGtin(held.value) && !isProductGtin(value);

/** Codes found on a photo only fill what is still unknown, or was no barcode. */
export function addFoundCodes(codes: ProductCodes, texts: string[], photo: string): ProductCodes {
  const found = { ...codes };
  for (const text of texts) {
    const { kind, value } = classifyScannedCode(text);
    if (kind === 'UNRECOGNIZED') continue;
    const held = found[kind];
    if (!held || isWorseCode(held.value, { value })) found[kind] = { value, photo };
  }
  return found;
}

/** The codes that were found on a photo go with it. */
export const withoutPhoto = (codes: ProductCodes, photo: string): ProductCodes =>
  Object.fromEntries(Object.entries(codes).filter(([, code]) => code.photo !== photo));
