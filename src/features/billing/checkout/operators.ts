import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap, unwrapFunction } from '#/core/errors';
import type { PayinFeeTier } from './payin-fee';

/** All that the aggregator knows, or those that take payments in a currency now. */
async function fetchNetworks(payableIn?: 'XAF') {
  const networks = supabase
    .from('payment_network_rates')
    .select(
      'network_code, network_name, country_code, country_name, currency, payin_available, payin_otp_required, payin_tiers',
    )
    .order('country_name')
    .order('network_name');
  const rows = unwrap(
    await (payableIn ? networks.eq('currency', payableIn).eq('payin_available', true) : networks),
  );
  return rows.map((row) => ({ ...row, payin_tiers: row.payin_tiers as PayinFeeTier[] | null }));
}

/** One Mobile Money operator in one country. */
export type PaymentNetwork = Awaited<ReturnType<typeof fetchNetworks>>[number];

/** The operators through which people can pay now. */
export const checkoutNetworksQuery = () =>
  queryOptions({
    queryKey: ['payment-networks', 'checkout'],
    queryFn: () => fetchNetworks('XAF'),
  });

/** Every operator that the aggregator knows, for staff. */
export const allNetworksQuery = () =>
  queryOptions({ queryKey: ['payment-networks', 'all'], queryFn: () => fetchNetworks() });

/** When the operators and their fees were last taken over, and how that went. */
export const paymentRateSyncQuery = () =>
  queryOptions({
    queryKey: ['payment-rate-sync'],
    queryFn: async () =>
      unwrap(
        await supabase
          .from('payment_rate_sync_state')
          .select('last_synced_at, last_status, last_error, network_count')
          .maybeSingle(),
      ),
  });

/** Takes them over again now. */
export async function triggerPaymentRatesSync(): Promise<void> {
  await unwrapFunction(await supabase.functions.invoke('payment-rates-sync', { body: {} }));
}
