import {
  SCAN_ACTIONS,
  SCAN_QUALITIES,
  type ScanAction,
  type ScanQuality,
} from '#/features/scanner/scan-kinds';

/** What is being paid for. */
export type Purchase =
  | { kind: 'plan'; tier: string }
  | { kind: 'creditPack'; code: string }
  | { kind: 'scanPass'; action: ScanAction; quality: ScanQuality }
  | { kind: 'questionPack'; code: string };

/** How the screens that sell something name it and its buyer in the checkout's addresses. */
export type CheckoutRouteParams = {
  for?: string;
  pageId?: string;
  tier?: string;
  packCode?: string;
  scanAction?: string;
  scanQuality?: string;
  assistantPack?: string;
};

/** What the parameters say is bought. Invalid ones are ignored; without any other it is a plan. */
export function purchaseOf(params: CheckoutRouteParams): Purchase {
  const { assistantPack, packCode, tier = '' } = params;
  if (typeof assistantPack === 'string' && /^[A-Z0-9_]{3,40}$/.test(assistantPack)) {
    return { kind: 'questionPack', code: assistantPack };
  }
  const action = SCAN_ACTIONS.find((known) => known === params.scanAction);
  const quality = SCAN_QUALITIES.find((known) => known === params.scanQuality);
  if (action && quality) return { kind: 'scanPass', action, quality };
  return packCode ? { kind: 'creditPack', code: packCode } : { kind: 'plan', tier };
}

/** Without an operator staff see to it. They can give nothing but plans. */
export const mayStaffGive = ({ kind }: Purchase) => kind === 'plan';
