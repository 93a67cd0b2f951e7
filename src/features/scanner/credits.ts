import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import type { Subject } from '#/features/billing/subject';
import type { ScanAction } from './requests';

export const ownerColumn = ({ accountId, pageId }: Subject) =>
  pageId ? (['page_id', pageId] as const) : (['account_id', accountId] as const);

export function scannerWalletQuery(owner: Subject) {
  const [column, id] = ownerColumn(owner);
  return queryOptions({
    queryKey: ['scanner-wallet', id],
    queryFn: async () =>
      unwrap(
        await supabase
          .from('scanner_credit_wallets')
          .select('balance, period_tier, period_renews_at')
          .eq(column, id)
          .maybeSingle(),
      ),
  });
}

/** Every pack, those no longer for sale too. */
export const scannerCreditPacksQuery = () =>
  queryOptions({
    queryKey: ['scanner-credit-packs'],
    queryFn: async () =>
      unwrap(
        await supabase
          .from('scanner_credit_packs')
          .select('code, credits, price_amount, price_currency, active')
          .order('sort_order'),
      ),
  });

/** What one scan of this kind costs at each quality, in credits. */
export const scanCostsQuery = (action: ScanAction) =>
  queryOptions({
    queryKey: ['scan-costs', action],
    queryFn: async () =>
      unwrap(
        await supabase.from('scanner_credit_costs').select('quality, cost').eq('action', action),
      ),
  });
