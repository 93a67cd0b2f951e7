// What the app sends to the scanner's server functions, and what they return.

export type ScanAction = 'PRODUCT_AUTHENTICITY' | 'SKIN_ANALYSIS';

export const SCAN_QUALITIES = ['GO', 'GO_PLUS', 'GO_DEEP'] as const;
export type ScanQuality = (typeof SCAN_QUALITIES)[number];

/** What every analysis of photos is asked with. */
export interface ScanRequest {
  /** A fingerprint of the photo set, whatever its order. */
  contentHash: string;
  storagePaths: string[];
  /** The acting Page; null for the person themselves. */
  pageId: string | null;
  quality: ScanQuality;
  /** The pass that pays; null takes credits. */
  scanPassId: string | null;
  /** What it costs without one, as the person was shown it. */
  credits?: number;
}

export interface ProductLookupRequest extends ScanRequest {
  declaredBrandContext: 'INTERNATIONAL';
  detectedGtin: string | null;
  qrUrl: string | null;
}

export interface ProductLookupReply {
  ok: true;
  scanId: string;
}

export interface SkinLookupRequest extends ScanRequest {
  zone: 'FACE' | 'BODY';
}

export interface SkinLookupReply {
  ok: true;
  analysisId: string;
}

/** The name under which a photo is given to AI, so that it can be spoken of. */
export const scannerPhotoLabel = (index: number, count: number | string) =>
  `PHOTO ${index + 1} / ${count}`;
