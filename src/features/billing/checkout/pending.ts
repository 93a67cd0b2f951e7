import { CAPTURE_ROUTE, SCAN_ACTIONS, type ScanAction } from '#/features/scanner/scan-kinds';
import type { PaymentOutcome } from './payments';

/** What the paying screens tell the pending screen. */
export type CheckoutPendingParams = {
  for?: string;
  pageId?: string;
  /** "1" when the request went to the payer's operator. */
  real?: string;
  /** Of a plan or credits: their buyer sees what became of it, and waits for nothing. */
  paymentId?: string;
  scanPaymentId?: string;
  scanAction?: string;
  assistantPaymentId?: string;
};

/** A payment that is waited for, and where its buyer goes on with what it brought. */
export type FollowedPayment =
  | {
      kind: 'scanPass';
      id: string;
      action: ScanAction;
      returnTo: (typeof CAPTURE_ROUTE)[ScanAction];
    }
  | { kind: 'questionPack'; id: string; returnTo: '/(app)/(scanner)/assistant/chat' };

export function followedPayment(params: CheckoutPendingParams): FollowedPayment | null {
  const { assistantPaymentId, scanPaymentId } = params;
  if (assistantPaymentId) {
    const returnTo = '/(app)/(scanner)/assistant/chat';
    return { kind: 'questionPack', id: assistantPaymentId, returnTo };
  }
  const action = SCAN_ACTIONS.find((known) => known === params.scanAction);
  if (!scanPaymentId || !action) return null;
  return { kind: 'scanPass', id: scanPaymentId, action, returnTo: CAPTURE_ROUTE[action] };
}

export const POLL_INTERVAL = 3000;
export const TIME_LIMIT = 180_000;

export type Phase = 'waiting' | 'succeeded' | 'failed' | 'refund' | 'timeout';

/** Counts as waiting until the payment has succeeded and what it bought was granted. */
export function phaseOf(outcome: PaymentOutcome | null | undefined, waited: number): Phase {
  // Whether it counts as paid or not: the money is here, and bought nothing.
  if (outcome?.refund) return 'refund';
  if (outcome?.status === 'SUCCEEDED' && outcome.grantId) return 'succeeded';
  if (outcome?.status === 'FAILED' || outcome?.status === 'CANCELLED') return 'failed';
  return waited >= TIME_LIMIT ? 'timeout' : 'waiting';
}
