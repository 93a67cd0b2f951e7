import { queryOptions } from '@tanstack/react-query';
import { create } from 'zustand';
import { supabase } from '#/core/client';
import { unwrap, unwrapJson } from '#/core/errors';
import { onPersonLeaves } from '#/core/sign-out';
import type { Subject } from '#/features/billing/subject';
import { ownerColumn } from './credits';
import type { ScanAction } from './scan-kinds';

/** What one scan of this kind costs at each quality at which it is sold. */
export const payPerUsePricesQuery = (action: ScanAction) =>
  queryOptions({
    queryKey: ['pay-per-use-prices', action],
    queryFn: async () =>
      unwrap(
        await supabase
          .from('scanner_pay_per_use_prices')
          .select('quality, price_amount, price_currency')
          .eq('action', action)
          .eq('active', true),
      ),
  });

/** The scans of this kind that somebody has paid for or been given, the next to expire first. */
export function scanPassesQuery(owner: Subject, action: ScanAction) {
  const [column, id] = ownerColumn(owner);
  return queryOptions({
    queryKey: ['scan-passes', id, action],
    queryFn: async () =>
      unwrap(
        await supabase
          .from('scanner_scan_passes')
          .select('id, quality, expires_at, source')
          .eq('action', action)
          .eq('status', 'AVAILABLE')
          .eq(column, id)
          .or('expires_at.is.null,expires_at.gt.now')
          .order('expires_at', { ascending: true, nullsFirst: false })
          .order('created_at'),
      ),
  });
}

interface PaidItemValidity {
  scanPassDays: number;
  assistantPackDays: number;
}

/** How long a bought scan or question pack lasts: for the Page, or for the person without one. */
export const paidItemValidityQuery = (pageId: string | null) =>
  queryOptions({
    queryKey: ['paid-item-validity', pageId],
    queryFn: async () => {
      const reply = await supabase.rpc('get_paid_item_validity', {
        p_page_id: pageId ?? undefined,
      });
      return unwrapJson<PaidItemValidity>(reply);
    },
  });

interface ScanPassHandoff {
  passId: string;
  action: ScanAction;
}

interface ScanPassHandoffStore {
  pending: ScanPassHandoff | null;
  hand: (pass: ScanPassHandoff) => void;
  /** The pass that was handed over for this kind of scan, once. */
  take: (action: ScanAction) => string | null;
}

/** A pass just paid for, on its way to the capture screen, which begins the scan with it. */
export const useScanPassHandoffStore = create<ScanPassHandoffStore>((set, get) => ({
  pending: null,
  hand: (pending) => set({ pending }),
  take: (action) => {
    const { pending } = get();
    if (pending?.action !== action) return null;
    set({ pending: null });
    return pending.passId;
  },
}));

onPersonLeaves(() => useScanPassHandoffStore.setState({ pending: null }));
