import { useQuery } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { type ActiveActor, actorPageId } from '#/core/actor';
import { useRealtimeRefresh } from '#/core/realtime';
import { premiumQuery } from '#/features/billing/premium';
import { ownerColumn, scanCostsQuery, scannerWalletQuery } from '../credits';
import type { ScanAction, ScanQuality } from '../requests';
import { payPerUsePricesQuery, scanPassesQuery } from '../scan-passes';
import { type BillingFacts, scanTerms } from './scan-billing';

/** What the acting identity can pay its scans of this kind with; read anew with each visit. */
export function useScannerBilling(actor: ActiveActor, action: ScanAction) {
  const owner = { accountId: actor.accountId, pageId: actorPageId(actor) };
  const subscribed = useIsFocused();
  const wallet = useQuery({ ...scannerWalletQuery(owner), subscribed });
  const costs = useQuery({ ...scanCostsQuery(action), subscribed });
  const prices = useQuery({ ...payPerUsePricesQuery(action), subscribed });
  const passes = useQuery({ ...scanPassesQuery(owner, action), subscribed });
  const { data: isSubscriber } = useQuery({ ...premiumQuery(owner), subscribed });

  const reads = [wallet, costs, prices, passes];
  const refresh = () => {
    for (const read of reads) void read.refetch();
  };
  // An operator may confirm a payment long after its buyer has come back from paying.
  const filter = ownerColumn(owner).join('=eq.');
  const watched = [
    { table: 'scanner_scan_passes', filter },
    { table: 'scanner_credit_wallets', filter },
  ];
  useRealtimeRefresh('scanner-billing', watched, () => {
    void wallet.refetch();
    void passes.refetch();
  });

  const facts: BillingFacts | null =
    wallet.data !== undefined && costs.data && prices.data && passes.data
      ? { wallet: wallet.data, costs: costs.data, prices: prices.data, passes: passes.data }
      : null;
  return {
    owner,
    /** None until all is read. */
    termsOf: (quality: ScanQuality) => facts && scanTerms(facts, quality),
    error: facts ? null : (reads.find(({ error }) => error)?.error ?? null),
    /** Undefined until it is known. */
    isSubscriber,
    refresh,
  };
}

export type ScannerBilling = ReturnType<typeof useScannerBilling>;
