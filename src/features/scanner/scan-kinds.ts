/*
 * Lists the kinds of scan and the route at which each begins, and passes on the action and quality
 * names from `requests`.
 */
import type { ScanAction } from './requests';

export { SCAN_QUALITIES, type ScanAction, type ScanQuality } from './requests';

export const SCAN_ACTIONS: readonly ScanAction[] = ['PRODUCT_AUTHENTICITY', 'SKIN_ANALYSIS'];

/** Where a scan of this kind begins. */
export const CAPTURE_ROUTE = {
  PRODUCT_AUTHENTICITY: '/(app)/(scanner)/product-authenticity/capture',
  SKIN_ANALYSIS: '/(app)/(scanner)/skin-analysis/capture',
} as const satisfies Record<ScanAction, string>;
