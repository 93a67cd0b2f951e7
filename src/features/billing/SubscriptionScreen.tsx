import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused, useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { queryClient } from '#/core/query';
import { useRealtimeRefresh } from '#/core/realtime';
import { scannerWalletQuery } from '#/features/scanner/credits';
import { Button } from '#/ui/Button';
import { Loaded } from '#/ui/Loaded';
import { Screen } from '#/ui/Screen';
import { refundsQuery } from './checkout/payments';
import { ForSubject } from './components/ForSubject';
import { PremiumBenefitsSections } from './components/PremiumBenefitsSections';
import { RefundNotice } from './components/RefundNotice';
import { CreditsCard, PaymentMethodCard, PlanSummaryCard } from './components/subscription-cards';
import { leaveBilling } from './navigation';
import { premiumQuery } from './premium';
import { type Subject, subjectParams } from './subject';
import { subscriptionQuery } from './subscription';

/** The plan that a Page or the person has, and what can be done about it. */
export function SubscriptionScreen() {
  const { pageId } = useLocalSearchParams<{ pageId?: string }>();
  return (
    <ForSubject pageId={pageId || null}>{(subject) => <Overview subject={subject} />}</ForSubject>
  );
}

function Overview({ subject }: { subject: Subject }) {
  const { t } = useTranslation('billing');
  // Coming back reads it again, and so does a payment that is confirmed meanwhile.
  const query = useQuery({ ...subscriptionQuery(subject), subscribed: useIsFocused() });
  const own = subject.pageId
    ? `page_id=eq.${subject.pageId}`
    : `account_id=eq.${subject.accountId}`;
  const watched = [
    { table: 'subscriptions', filter: `subject_${own}` },
    { table: 'scanner_credit_wallets', filter: own },
  ];
  useRealtimeRefresh('subscription', watched, () => {
    void query.refetch();
    void queryClient.invalidateQueries(scannerWalletQuery(subject));
    // Screens behind this one stay closed to whoever has no plan.
    void queryClient.invalidateQueries(premiumQuery(subject));
  });
  // Nothing where it can't be read: the plan itself shows all the same.
  const { data: refunds } = useQuery({ ...refundsQuery(subject), subscribed: useIsFocused() });
  const params = subjectParams(subject);
  return (
    <Screen title={t('subscription.topBarTitle')} onBack={() => leaveBilling(subject)}>
      <Loaded query={query}>
        {({ tier, price, active, audience }) => {
          const isPaid = tier !== 'FREE';
          return (
            <>
              {refunds?.map((refund) => (
                <RefundNotice key={refund.id} refund={refund} />
              ))}
              <PlanSummaryCard
                isPage={subject.pageId !== null}
                tier={tier}
                price={price}
                active={active}
              />
              <CreditsCard subject={subject} isPaid={isPaid} />
              {isPaid && active && <PaymentMethodCard current={active.payment_method} />}
              {isPaid && (
                <Button
                  icon="diamond-outline"
                  title={t('subscription.payButton')}
                  onPress={() =>
                    router.push({
                      pathname: '/(app)/(billing)/checkout/method',
                      params: { ...params, tier },
                    })
                  }
                />
              )}
              <Button
                kind={isPaid ? 'secondary' : 'primary'}
                title={t('subscription.changePlanButton')}
                onPress={() => router.push({ pathname: '/(app)/(billing)/plans', params })}
              />
              {isPaid && (
                <Button
                  kind="ghost"
                  title={t('subscription.cancelButton')}
                  onPress={() => router.push({ pathname: '/(app)/(billing)/cancel', params })}
                />
              )}
              <PremiumBenefitsSections
                title={t('subscription.benefitsTitle')}
                audience={audience}
                tier={tier}
              />
            </>
          );
        }}
      </Loaded>
    </Screen>
  );
}
