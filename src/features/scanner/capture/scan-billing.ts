import type { ScanQuality } from '../requests';

interface ScanPass {
  id: string;
  quality: ScanQuality;
  expires_at: string | null;
  source: string;
}

export interface BillingFacts {
  /** Null for an owner without a wallet. */
  wallet: { balance: number } | null;
  costs: readonly { quality: ScanQuality; cost: number }[];
  /** What is sold by the scan. */
  prices: readonly { quality: ScanQuality; price_amount: number | null }[];
  /** The next to expire first. */
  passes: readonly ScanPass[];
}

/** How a scan at this quality would be paid, and whether it may begin. */
export function scanTerms({ wallet, costs, prices, passes }: BillingFacts, quality: ScanQuality) {
  const ofQuality = <T extends { quality: ScanQuality }>(all: readonly T[]) =>
    all.find((each) => each.quality === quality);
  const pass = ofQuality(passes) ?? null;
  const cost = ofQuality(costs)?.cost ?? null;
  const unitPrice = ofQuality(prices)?.price_amount ?? null;
  const canAfford = wallet !== null && (cost === null || wallet.balance >= cost);
  return { pass, cost, unitPrice, balance: wallet?.balance ?? null, canAfford };
}

export type ScanTerms = ReturnType<typeof scanTerms>;

/** Whether what would have paid a scan has been spent since: on that scan, or by a colleague on another one. */
export const isSpent = (before: ScanTerms | null, now: ScanTerms | null): boolean =>
  before?.pass ? before.pass.id !== now?.pass?.id : (now?.balance ?? 0) < (before?.balance ?? 0);
