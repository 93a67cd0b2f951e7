/*
 * Shows what each payment network charges, grouped by country, and lets an admin fetch the rates
 * anew. One query gives the networks, another the state of the last sync. The button starts a sync
 * and then marks both as outdated, so that the card shows the result without a reload. The sync
 * state is refreshed after a failure as well, the networks just after a success.
 */
import { useQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { queryClient } from '#/core/query';
import {
  allNetworksQuery,
  type PaymentNetwork,
  paymentRateSyncQuery,
  triggerPaymentRatesSync,
} from '#/features/billing/checkout/operators';
import { BRAND_NAME } from '#/i18n/brand';
import { Button } from '#/ui/Button';
import { formatDateTime } from '#/ui/dates';
import { Loaded } from '#/ui/Loaded';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { Pill } from '../kit/dashboard-kit';
import { Section } from '../kit/Section';
import { useSaving } from '../kit/use-saving';

/** What the Mobile Money operators take, and when that was last asked. */
export function NetworkRatesCard() {
  const { t, i18n } = useTranslation('admin');
  const networks = useQuery(allNetworksQuery());
  // The state may be missing: then the time reads as never and the number of networks is left out.
  const sync = useQuery(paymentRateSyncQuery());
  const resync = useSaving(async () => {
    // A failed sync can leave a new status and error text behind, so the state is refreshed either
    // way. The error still goes on to useSaving, and the networks below are then not asked for
    // again.
    try {
      await triggerPaymentRatesSync();
    } finally {
      void queryClient.invalidateQueries({ queryKey: paymentRateSyncQuery().queryKey });
    }
    // Matches every query whose key begins with this word. Unlike the refresh above it is awaited,
    // so the button stays busy until the networks on screen have been fetched again.
    await queryClient.invalidateQueries({ queryKey: ['payment-networks'] });
  }, t('pricing.networkRatesResyncError'));
  return (
    <Section
      title={t('pricing.networkRatesTitle')}
      hint={t('pricing.networkRatesHint', { brandName: BRAND_NAME })}
      error={resync.error && t('pricing.networkRatesResyncError')}
      done={resync.isSaved ? t('pricing.networkRatesResyncSuccess') : null}
    >
      <Button
        compact
        kind="secondary"
        icon="refresh-outline"
        title={t(
          resync.busy ? 'pricing.networkRatesResyncing' : 'pricing.networkRatesResyncButton',
        )}
        busy={resync.busy}
        onPress={() => resync.run()}
      />
      <Loaded query={sync}>
        {(state) => (
          <Txt size="sm" color="textSecondary">
            {t('pricing.networkRatesLastSync', {
              when: state?.last_synced_at
                ? formatDateTime(state.last_synced_at, i18n.language)
                : t('pricing.networkRatesNever'),
            })}
            {state?.last_status === 'FAILED' &&
              t('pricing.networkRatesStatusFailed', { error: state.last_error ?? '' })}
            {state && ` — ${t('pricing.networkRatesCount', { count: state.network_count })}`}
          </Txt>
        )}
      </Loaded>
      <Loaded query={networks}>
        {(all) =>
          all.length === 0 ? (
            <Txt size="sm" color="textSecondary">
              {t('pricing.networkRatesEmpty')}
            </Txt>
          ) : (
            [...new Set(all.map((network) => network.country_code))].map((country) => (
              <Country
                key={country}
                networks={all.filter((network) => network.country_code === country)}
              />
            ))
          )
        }
      </Loaded>
    </Section>
  );
}

/**
 * Gets the networks of a single country, so the first one can give the name for the heading. The
 * countries come in the order in which they first appear in the answer, because a Set keeps the
 * order of insertion.
 */
function Country({ networks }: { networks: PaymentNetwork[] }) {
  const { t } = useTranslation('admin');
  return (
    <View style={styles.country}>
      <Txt heading={3} size="sm" weight="bold">
        {networks[0]?.country_name}
      </Txt>
      {networks.map((network) => (
        <View key={network.network_code} style={styles.network}>
          <View style={styles.words}>
            <Txt size="sm" weight="semibold">
              {network.network_name}
            </Txt>
            <Txt size="sm" color="textSecondary">
              {feeText(network)}
            </Txt>
          </View>
          {!network.payin_available && (
            <Pill label={t('pricing.networkRatesUnavailableBadge')} tone="danger" />
          )}
          {network.payin_otp_required && (
            <Pill label={t('pricing.networkRatesOtpBadge')} tone="warning" />
          )}
        </View>
      ))}
    </View>
  );
}

/**
 * Describes the first tier and leaves further ones out. With 1.5 per cent and a fixed part of 100
 * in XOF it gives "1.5 % + 100 XOF"; with a fixed part of 0 it gives "1.5 %".
 */
function feeText({ payin_tiers: tiers, currency }: PaymentNetwork): string {
  const [tier] = tiers ?? [];
  // A network with no tiers, or with null in their place, gets an empty text instead of a fee of 0
  // %, which would be a claim about its price.
  if (!tier) return '';
  // A missing fixed part converts to 0 or NaN, neither of which is above 0, so nothing is added
  // for it.
  return `${tier.percent ?? 0} %${Number(tier.fixed) > 0 ? ` + ${tier.fixed} ${currency}` : ''}`;
}

const styles = StyleSheet.create({
  country: { gap: spacing.xs, paddingTop: spacing.sm },
  network: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, minHeight: 40 },
  words: { flex: 1 },
});
