import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { subjectParams } from '#/features/billing/subject';
import { Button } from '#/ui/Button';
import { formatDateTime } from '#/ui/dates';
import { Icon } from '#/ui/Icon';
import { Notice } from '#/ui/Notice';
import { ErrorState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import type { ScanQuality } from '../requests';
import type { ScannerBilling } from './use-scanner-billing';

/** How the scan will be paid; and the ways to pay when the credits don't suffice. */
export function ScannerBillingNotice({
  billing,
  quality,
  hasPhotos,
  submitting,
  onPayScan,
}: {
  billing: ScannerBilling;
  quality: ScanQuality;
  hasPhotos: boolean;
  submitting: boolean;
  onPayScan: () => void;
}) {
  const { t } = useTranslation('scanner');
  const terms = billing.termsOf(quality);
  if (!terms) {
    return billing.error && <ErrorState error={billing.error} onRetry={billing.refresh} />;
  }
  const { pass, cost, balance, canAfford, unitPrice } = terms;
  if (pass) return <PassLine isGift={pass.source === 'ADMIN_GIFT'} expiresAt={pass.expires_at} />;
  if (canAfford && cost !== null) {
    return (
      <Txt size="sm" color="textSecondary" center>
        {t('credits.costSummary', { count: cost, balance })}
      </Txt>
    );
  }
  if (balance === null || submitting) return null;
  const short =
    unitPrice === null
      ? t('payPerUse.notEnoughCreditsNoUnit', { balance, count: cost ?? 0 })
      : t('payPerUse.notEnoughCredits', { count: balance });
  return (
    <View style={styles.ways}>
      <Notice text={short} />
      {unitPrice !== null && (
        <Button
          kind="secondary"
          icon="phone-portrait-outline"
          title={t('payPerUse.payButton', { amount: unitPrice })}
          disabled={!hasPhotos}
          onPress={onPayScan}
        />
      )}
      {unitPrice !== null && !hasPhotos && (
        <Txt size="sm" color="textSecondary" center>
          {t('payPerUse.addPhotoFirst')}
        </Txt>
      )}
      <CreditsOrPlans billing={billing} />
    </View>
  );
}

function PassLine({ isGift, expiresAt }: { isGift: boolean; expiresAt: string | null }) {
  const colors = useColors();
  const { t, i18n } = useTranslation('scanner');
  const available = t(isGift ? 'payPerUse.giftAvailable' : 'payPerUse.passAvailable');
  const date = formatDateTime(expiresAt, i18n.language, 'shortDate');
  return (
    <View style={styles.pass}>
      <Icon name="checkmark-circle" size={iconSize.md} color={colors.success} />
      <Txt size="sm" style={styles.fill}>
        {expiresAt ? `${available} ${t('payPerUse.passExpiresOn', { date })}` : available}
      </Txt>
    </View>
  );
}

/** Credits are sold to subscribers alone. */
function CreditsOrPlans({ billing: { isSubscriber, owner } }: { billing: ScannerBilling }) {
  const { t } = useTranslation(['scanner', 'billing']);
  const params = subjectParams(owner);
  if (isSubscriber === undefined) return null;
  return isSubscriber ? (
    <Button
      kind="secondary"
      title={t('billing:subscription.buyCreditsButton')}
      onPress={() => router.push({ pathname: '/(app)/(billing)/credits', params })}
    />
  ) : (
    <Button
      kind="secondary"
      title={t('payPerUse.seePlansButton')}
      onPress={() =>
        router.push({
          pathname: '/(app)/(billing)/plans',
          params: { ...params, reason: 'scanner' },
        })
      }
    />
  );
}

const styles = StyleSheet.create({
  ways: { gap: spacing.sm },
  pass: { flexDirection: 'row', gap: spacing.sm, alignItems: 'center' },
  fill: { flex: 1 },
});
