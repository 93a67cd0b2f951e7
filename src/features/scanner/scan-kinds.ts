import type { Database } from '#/core/database.gen';

type Price = Database['public']['Tables']['scanner_pay_per_use_prices']['Row'];

/** What is scanned. */
export type ScanAction = Price['action'];
/** How thoroughly. */
export type ScanQuality = Price['quality'];

export const SCAN_ACTIONS: readonly ScanAction[] = ['PRODUCT_AUTHENTICITY', 'SKIN_ANALYSIS'];
export const SCAN_QUALITIES: readonly ScanQuality[] = ['GO', 'GO_PLUS', 'GO_DEEP'];

/** Where a scan of this kind begins. */
export const CAPTURE_ROUTE = {
  PRODUCT_AUTHENTICITY: '/(app)/(scanner)/product-authenticity/capture',
  SKIN_ANALYSIS: '/(app)/(scanner)/skin-analysis/capture',
} as const satisfies Record<ScanAction, string>;
