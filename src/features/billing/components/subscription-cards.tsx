/*
 * Shows the state of a subscription as cards: the plan with its dates, the scanner credits, and
 * the ways to pay. The plan and payment cards draw just what their props give them, while the
 * credits card reads the wallet itself. None of them changes the subscription; the one action is
 * the button that leads to buying credits.
 */
import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { scannerWalletQuery } from '#/features/scanner/credits';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { formatNumericDate } from '#/ui/dates';
import { Icon, type IconName } from '#/ui/Icon';
import { Tag } from '#/ui/Tag';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import type { PaymentMethod } from '../checkout/payments';
import { type Subject, subjectParams } from '../subject';
import { PlanName } from './PlanName';

/**
 * `ends_at` may be null; `PlanSummaryCard` hands it on as it is, just like the undefined of an
 * absent record.
 */
interface ActiveSubscription {
  starts_at: string;
  ends_at: string | null;
}

/**
 * The rest object `plan` collects `isPage`, `tier` and `price`, so `PlanName` gets exactly those
 * and not `active`.
 */
export function PlanSummaryCard({
  active,
  ...plan
}: {
  isPage: boolean;
  tier: string;
  price: number | null;
  active: ActiveSubscription | null;
}) {
  const { t } = useTranslation('billing');
  // Free returns before `active` is looked at, so a record passed along with it has no effect.
  if (plan.tier === 'FREE') {
    return (
      <Card>
        <PlanName {...plan} />
        <Txt size="sm" color="textSecondary">
          {t('subscription.freeHint')}
        </Txt>
      </Card>
    );
  }
  // A paid tier may come without a record. The card then still shows both date blocks, with no
  // date to format, and adds a hint that tells why.
  return (
    <Card highlighted>
      <PlanName {...plan} />
      <View style={styles.dates}>
        <DateBlock label={t('subscription.startDateLabel')} date={active?.starts_at} />
        <DateBlock label={t('subscription.endDateLabel')} date={active?.ends_at} />
      </View>
      {!active && (
        <Txt size="sm" color="textSecondary">
          {t('subscription.noActiveRecordHint')}
        </Txt>
      )}
    </Card>
  );
}

/**
 * Calls `useTranslation` for the language alone, as the label arrives already translated.
 */
function DateBlock({ label, date }: { label: string; date?: string | null }) {
  const { i18n } = useTranslation();
  return (
    <View style={styles.fill}>
      <Txt size="xs" color="textSecondary">
        {label}
      </Txt>
      <Txt weight="semibold">{formatNumericDate(date, i18n.language)}</Txt>
    </View>
  );
}

/**
 * `isPaid` governs the purchase and its hint, not the balance: credits stay visible on a free plan
 * while the button is disabled.
 */
export function CreditsCard({ subject, isPaid }: { subject: Subject; isPaid: boolean }) {
  const colors = useColors();
  const { t, i18n } = useTranslation('billing');
  // Out of focus, the card stops listening to the query. Coming back subscribes again, which
  // refetches a wallet that has gone stale, for example after credits were bought on the screen
  // pushed from here.
  const { data: wallet } = useQuery({
    ...scannerWalletQuery(subject),
    subscribed: useIsFocused(),
  });
  // The test is on the wallet and not on its number, so a balance of 0 is shown as a balance and
  // not as still loading.
  return (
    <Card>
      <View style={styles.label}>
        <Icon name="flash-outline" size={iconSize.md} color={colors.primary} />
        <Txt size="sm" color="textSecondary">
          {t('subscription.creditsLabel')}
        </Txt>
      </View>
      <Txt size="lg" weight="bold">
        {wallet
          ? t('subscription.creditsBalance', { count: wallet.balance })
          : t('subscription.creditsLoading')}
      </Txt>
      {wallet?.period_renews_at && (
        <Txt size="sm" color="textSecondary">
          {t('subscription.creditsRenewsAt', {
            date: formatNumericDate(wallet.period_renews_at, i18n.language),
          })}
        </Txt>
      )}
      <Button
        kind="secondary"
        title={t('subscription.buyCreditsButton')}
        disabled={!isPaid}
        onPress={() =>
          router.push({ pathname: '/(app)/(billing)/credits', params: subjectParams(subject) })
        }
      />
      {!isPaid && (
        <Txt size="xs" color="textSecondary">
          {t('subscription.buyCreditsDisabledHint')}
        </Txt>
      )}
    </Card>
  );
}

/**
 * `satisfies` asks for an icon for each `PaymentMethod` and refuses keys that are not one. The
 * order of the keys is the order in which the methods are listed.
 */
export const METHOD_ICONS = {
  MOBILE_MONEY: 'phone-portrait-outline',
  CARD: 'card-outline',
} as const satisfies Record<PaymentMethod, IconName>;

/**
 * `Object.keys` is typed as `string[]`; the cast holds because `METHOD_ICONS` has exactly the
 * payment methods as keys.
 */
export const PAYMENT_METHODS = Object.keys(METHOD_ICONS) as PaymentMethod[];

/** How the plan was paid, and what that means for its renewal. */
export function PaymentMethodCard({ current }: { current: PaymentMethod | null }) {
  const colors = useColors();
  const { t } = useTranslation('billing');
  // Every method is listed with its hint, whatever was used. The badge marks the one equal to
  // `current`, and with null there is no badge.
  return (
    <Card>
      <Txt size="sm" color="textSecondary">
        {t('subscription.paymentMethodLabel')}
      </Txt>
      {PAYMENT_METHODS.map((method) => (
        <View key={method} style={styles.method}>
          <Icon name={METHOD_ICONS[method]} size={iconSize.md} color={colors.textPrimary} />
          <View style={styles.fill}>
            <View style={styles.label}>
              <Txt weight="semibold">{t(`subscription.paymentMethodValues.${method}`)}</Txt>
              {method === current && (
                <Tag small text={t('subscription.paymentMethodCurrentBadge')} />
              )}
            </View>
            <Txt size="xs" color="textSecondary">
              {t(`subscription.paymentMethodHints.${method}`)}
            </Txt>
          </View>
        </View>
      ))}
    </Card>
  );
}

/**
 * `fill` splits the row of dates evenly, and beside an icon it keeps long text within the width
 * that is left.
 */
const styles = StyleSheet.create({
  fill: { flex: 1, gap: 2 },
  dates: { flexDirection: 'row', gap: spacing.md, paddingTop: spacing.xs },
  label: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  method: { flexDirection: 'row', gap: 12, paddingVertical: spacing.xs },
});
