/*
 * Lists payments that staff must settle, for those with the PERM-PRICING right: a few at first,
 * the rest on request. Each row works by itself: its button asks for confirmation, then gives the
 * asked plan or notes a refund, depending on the payment's reason. If the payment turns out to be
 * settled already, its row is dropped from the cached list; after a success it stays, with its
 * button disabled. Where a page or account is known, the change runs through changeEntity, and a
 * press on the row opens that page or account.
 */
import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { errorText } from '#/core/errors';
import { priceText } from '#/features/billing/plans/prices';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { ConfirmSheet } from '#/ui/ConfirmSheet';
import { formatDateTime } from '#/ui/dates';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Loaded } from '#/ui/Loaded';
import { Txt } from '#/ui/Txt';
import { showToast } from '#/ui/toast';
import { spacing } from '#/ui/tokens';
import { changeEntity, type Entity } from '../entities/entities';
import { tierLabel } from '../entities/TierSection';
import { ListRow } from '../kit/dashboard-kit';
import { useConfirmed } from '../kit/use-confirmed';
import { useMayStaff } from '../roles';
import {
  forgetPayment,
  giveAskedPlan,
  isSettledMeanwhile,
  type PaymentToCheck,
  paymentsToCheckQuery,
  settleRefund,
} from './payments-to-check';

/**
 * With 5 payments, 3 rows and a button that counts 5 appear; with exactly 3 there is no button.
 */
const SHOWN_AT_FIRST = 3;

/** Payments that staff have to see to. Nothing where there are none. */
export function PaymentsToCheck() {
  const { t } = useTranslation('admin');
  const maySee = useMayStaff('PERM-PRICING');
  // Without the right nothing is requested. While another screen has the focus, this one is not
  // subscribed, so changes in the cache do not render it.
  const query = useQuery({
    ...paymentsToCheckQuery,
    enabled: maySee,
    subscribed: useIsFocused(),
  });
  const [showsAll, setShowsAll] = useState(false);
  // Also hides the card during the first load, when there is neither data nor an error. A failed
  // read does show it, so that Loaded gets to handle the error.
  if (!maySee || (!query.error && !query.data?.length)) return null;
  return (
    <Card>
      <View>
        <Txt heading={2} weight="bold">
          {t('subscriptions.toCheck.title')}
        </Txt>
        <Txt size="sm" color="textSecondary">
          {t('subscriptions.toCheck.hint')}
        </Txt>
      </View>
      <Loaded query={query}>
        {(payments) => (
          <>
            {payments.slice(0, showsAll ? undefined : SHOWN_AT_FIRST).map((payment) => (
              <PaymentRow key={payment.payment_id} payment={payment} />
            ))}
            {!showsAll && payments.length > SHOWN_AT_FIRST && (
              <Button
                compact
                kind="ghost"
                title={t('subscriptions.toCheck.showAll', { count: payments.length })}
                onPress={() => setShowsAll(true)}
              />
            )}
          </>
        )}
      </Loaded>
    </Card>
  );
}

const REASONS = {
  'payment.awaits_staff': 'subscriptions.toCheck.awaitsStaff',
  'payment.too_little': 'subscriptions.toCheck.tooLittle',
  'payment.buyer_gone': 'subscriptions.toCheck.buyerGone',
  'payment.plan_given': 'subscriptions.toCheck.planGiven',
  'payment.plan_bought': 'subscriptions.toCheck.planBought',
} as const;

function PaymentRow({ payment }: { payment: PaymentToCheck }) {
  const { t, i18n } = useTranslation('admin');
  const { payment_id, reason, paid, price, noted_at, account_id, page_id, buyer, plan } = payment;
  // A payment with both ids counts as the page's; with neither, the row cannot be pressed.
  const id = page_id ?? account_id;
  const entity: Entity | null = id ? { type: page_id ? 'page' : 'account', id } : null;
  // 'PAGE_PRO' becomes 'PRO', the form that tierLabel takes; a payment without a plan gives an
  // empty tier.
  const tier = plan?.replace(/^(PAGE|PROFILE)_/, '') ?? '';
  // Filled into the texts of both the reason and the question. A missing amount is shown as a
  // price of 0, and a tier without a translation by its code.
  const facts = {
    paid: priceText(paid ?? 0),
    price: priceText(price ?? 0),
    plan: t(tierLabel(tier), { defaultValue: tier }),
  };
  const isAsked = reason === 'payment.awaits_staff';
  const task = isAsked ? 'give' : 'refund';
  const [isDone, setDone] = useState(false);
  const { ask, error, question } = useConfirmed(async () => {
    // Kept as a function, so that changeEntity can start the call itself.
    const settle = () => (isAsked ? giveAskedPlan : settleRefund)(payment_id);
    try {
      await (entity ? changeEntity(entity, settle) : settle());
    } catch (failure) {
      // Other failures go on to useConfirmed and leave isDone false, so the button can be pressed
      // again. This one is told in a toast, because the row, and its error text with it,
      // disappears in the next step.
      if (!isSettledMeanwhile(failure)) throw failure;
      showToast(errorText(failure), 'danger');
      forgetPayment(payment_id);
      return;
    }
    // The row stays until the next visit: another one would move under the finger.
    setDone(true);
  });
  return (
    <View style={styles.payment}>
      <ListRow
        icon={isAsked ? 'hourglass-outline' : 'alert-circle-outline'}
        title={buyer ?? t('subscriptions.toCheck.unknownBuyer')}
        subtitle={t(REASONS[reason as keyof typeof REASONS], facts)}
        onPress={
          entity
            ? () =>
                router.push({
                  pathname: page_id ? '/(admin)/pages/[id]' : '/(admin)/accounts/[id]',
                  params: { id: entity.id },
                })
            : undefined
        }
      />
      <Txt selectable size="xs" color="textSecondary">
        {t('subscriptions.toCheck.reference', {
          id: payment_id,
          date: formatDateTime(noted_at, i18n.language),
        })}
      </Txt>
      <ErrorTooltip message={error} />
      <Button
        compact
        kind="secondary"
        title={t(`subscriptions.toCheck.${task}.${isDone ? 'done' : 'button'}`)}
        disabled={isDone}
        onPress={ask}
      />
      <ConfirmSheet
        {...question}
        message={t(`subscriptions.toCheck.${task}.question`, facts)}
        confirmLabel={t(`subscriptions.toCheck.${task}.confirm`)}
      />
    </View>
  );
}

const styles = StyleSheet.create({ payment: { gap: spacing.sm, paddingBottom: spacing.sm } });
