import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { priceText } from '#/features/billing/plans/prices';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { formatDateTime } from '#/ui/dates';
import { Txt } from '#/ui/Txt';
import { LoadedUnlessRefused } from '../entities/LoadedUnlessRefused';
import { ListRow } from '../kit/dashboard-kit';
import { type PaymentToCheck, paymentsToCheckQuery } from './payments-to-check';

const SHOWN_AT_FIRST = 3;

/** Payments of which staff have to give the money back. Nothing where there are none. */
export function PaymentsToCheck() {
  const { t } = useTranslation('admin');
  const query = useQuery({ ...paymentsToCheckQuery, subscribed: useIsFocused() });
  const [showsAll, setShowsAll] = useState(false);
  if (!query.error && !query.data?.length) return null;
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
      <LoadedUnlessRefused query={query}>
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
      </LoadedUnlessRefused>
    </Card>
  );
}

function PaymentRow({ payment }: { payment: PaymentToCheck }) {
  const { t, i18n } = useTranslation('admin');
  const { payment_id, reason, paid, price, noted_at, account_id, page_id, buyer } = payment;
  const id = page_id ?? account_id;
  return (
    <View>
      <ListRow
        icon="alert-circle-outline"
        title={buyer ?? t('subscriptions.toCheck.unknownBuyer')}
        subtitle={t(
          reason === 'payment.too_little'
            ? 'subscriptions.toCheck.tooLittle'
            : 'subscriptions.toCheck.buyerGone',
          { paid: priceText(paid ?? 0), price: priceText(price ?? 0) },
        )}
        onPress={
          id
            ? () =>
                router.push({
                  pathname: page_id ? '/(admin)/pages/[id]' : '/(admin)/accounts/[id]',
                  params: { id },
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
    </View>
  );
}
