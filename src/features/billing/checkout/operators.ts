import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap, unwrapFunction } from '#/core/errors';
import type { PayinFeeTier } from './payin-fee';

const COLUMNS =
  'network_code, network_name, country_code, country_name, currency, payin_available, payin_otp_required, payin_tiers';

/** One Mobile Money operator in one country. */
export interface PaymentNetwork {
  network_code: string;
  network_name: string;
  country_code: string;
  country_name: string;
  currency: string;
  payin_available: boolean;
  /** Wants a one-time code that the app has no place for. */
  payin_otp_required: boolean;
  payin_tiers: PayinFeeTier[] | null;
}

const networks = () =>
  supabase
    .from('payment_network_rates')
    .select(COLUMNS)
    .order('country_name')
    .order('network_name');

/** The operators through which people can pay now. */
export const checkoutNetworksQuery = () =>
  queryOptions({
    queryKey: ['payment-networks', 'checkout'],
    queryFn: async () =>
      unwrap(
        await networks().eq('currency', 'XAF').eq('payin_available', true),
      ) as unknown as PaymentNetwork[],
  });

/** Every operator that the aggregator knows, for staff. */
export const allNetworksQuery = () =>
  queryOptions({
    queryKey: ['payment-networks', 'all'],
    queryFn: async () => unwrap(await networks()) as unknown as PaymentNetwork[],
  });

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
