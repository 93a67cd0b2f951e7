/*
 * Shows what became of a payment and leads out of the checkout. The route params decide between
 * two views: a followed payment goes back to its scan or discussion by itself once it is granted,
 * while the other view stays until the user leaves. Both get their state from useOutcome, which
 * polls and turns the answer and the time waited into a phase; the phase then picks the texts and
 * notices. Both leave through useCloseCheckout, so that the checkout is closed before the next
 * screen is reached.
 */
import { useQuery } from '@tanstack/react-query';
import { type Href, router, useIsFocused, useLocalSearchParams, useNavigation } from 'expo-router';
import { useEffect, useEffectEvent, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useScanPassHandoffStore } from '#/features/scanner/scan-passes';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { Notice } from '#/ui/Notice';
import { goBackOr, useMoveOn } from '#/ui/navigation';
import { ScannerProgressBar } from '#/ui/ScannerProgressBar';
import { Screen } from '#/ui/Screen';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { RefundNotice } from '../components/RefundNotice';
import { subscriptionRoute } from '../navigation';
import { pageOf } from '../subject';
import { paymentOutcomeQuery } from './payments';
import {
  type CheckoutPendingParams,
  type FollowedPayment,
  followedPayment,
  type Phase,
  POLL_INTERVAL,
  phaseOf,
} from './pending';

/** Where every purchase ends: followed until it is paid, or told what happens next. */
export function CheckoutPendingScreen() {
  const params = useLocalSearchParams<CheckoutPendingParams>();
  const followed = followedPayment(params);
  // Route params are text. Anything but '1', a missing value included, counts as not real, and
  // RecordedScreen then asks for no outcome.
  const isReal = params.real === '1';
  if (followed) return <FollowedScreen payment={followed} isReal={isReal} />;
  const plan = subscriptionRoute({ pageId: pageOf(params) });
  return <RecordedScreen paymentId={params.paymentId} isReal={isReal} plan={plan} />;
}

/**
 * Closes the whole checkout and then goes on: neither "back" nor the browser's history may lead to paying
 * again.
 */
function useCloseCheckout() {
  // The navigator above the checkout's own: going back there drops all of the checkout's steps at
  // once, where this screen's own goBack would drop one.
  const checkout = useNavigation().getParent();
  const moveOn = useMoveOn();
  return (route: Href, goOn: () => void) => {
    if (checkout?.canGoBack()) moveOn(route, checkout.goBack, goOn);
    // Opened by its address: nothing lies behind its first step.
    else moveOn(route, router.dismissAll, () => router.replace(route));
  };
}

/** Asks again and again what became of a payment. */
function useOutcome(paymentId = '', waitsFor?: FollowedPayment['kind']) {
  // Read once, when the screen opens, so the wait is counted from here and not from when the
  // payment was sent.
  const [start] = useState(Date.now);
  const query = useQuery({
    ...paymentOutcomeQuery(paymentId, waitsFor),
    enabled: paymentId !== '',
    staleTime: 0,
    // An answer or an error both move the clock, so failing requests still bring the wait towards
    // its end. With a start at 1,000,000 and the last answer at 1,030,000, phaseOf gets 30,000 ms.
    // Returning false ends the polling as soon as the phase is no longer waiting.
    refetchInterval: ({ state }) => {
      const answeredAt = Math.max(state.dataUpdatedAt, state.errorUpdatedAt);
      return phaseOf(state.data, answeredAt - start) === 'waiting' && POLL_INTERVAL;
    },
  });
  // The same sum as in refetchInterval, so what is shown agrees with whether polling goes on. Both
  // times are 0 before the first answer, which makes the difference negative.
  const answeredAt = Math.max(query.dataUpdatedAt, query.errorUpdatedAt);
  const phase = phaseOf(query.data, answeredAt - start);
  // The grant is handed out only in the succeeded phase, so callers may take its presence as the
  // sign to go on.
  return {
    phase,
    grantId: phase === 'succeeded' ? query.data?.grantId : null,
    refund: query.data?.refund,
  };
}

interface RecordedProps {
  paymentId?: string;
  isReal: boolean;
  plan: Href;
}

function RecordedScreen({ paymentId, isReal, plan }: RecordedProps) {
  const { t } = useTranslation(['checkout', 'billing', 'common']);
  // Leaving out the id turns the query off.
  const { phase, refund } = useOutcome(isReal ? paymentId : undefined);
  // Succeeded, failed and refund are final. After a timeout the payment may still go through, so
  // it counts as open, like waiting.
  const isSettled = phase !== 'waiting' && phase !== 'timeout';
  const billing = useNavigation().getParent();
  const closeCheckout = useCloseCheckout();
  const onLeave = () => {
    // If the subscription screen is already in the history, it is returned to; opening it again
    // would leave it there twice.
    const isBehind = billing?.getState()?.routes.some(({ name }) => name === 'subscription');
    closeCheckout(plan, () => (isBehind ? router.dismissTo(plan) : router.navigate(plan)));
  };
  return (
    <Screen
      title={t('pending.title')}
      onBack={onLeave}
      footer={
        <Button
          kind="secondary"
          title={t(isSettled ? 'common:continue' : 'billing:subscription.cancelButton')}
          onPress={onLeave}
        />
      }
    >
      <Status phase={phase} />
      {refund && <RefundNotice refund={refund} />}
      {isReal && !isSettled && <AskedNotice />}
      {phase === 'failed' && <Notice tone="danger" text={t('pending.failed')} />}
      {!isReal && (
        <Notice title={t('pending.disclaimerTitle')} text={t('pending.disclaimerBody')} />
      )}
    </Screen>
  );
}

function AskedNotice() {
  const { t } = useTranslation('checkout');
  return <Notice title={t('pending.disclaimerTitleReal')} text={t('pending.disclaimerBodyReal')} />;
}

/**
 * A timeout reads as pending, because no answer in time does not mean that the payment failed.
 */
const STATUS = {
  waiting: 'pending.statusPending',
  timeout: 'pending.statusPending',
  succeeded: 'pending.statusSucceeded',
  failed: 'pending.statusFailed',
  refund: 'pending.statusRefund',
} as const;

function Status({ phase }: { phase: Phase }) {
  const { t } = useTranslation('checkout');
  return (
    <Card style={styles.status}>
      <Txt color="textSecondary">{t('pending.statusLabel')}</Txt>
      <Txt weight="semibold" aria-live="polite">
        {t(STATUS[phase])}
      </Txt>
    </Card>
  );
}

/** Goes back to the scan or the discussion that the payment was for, as it was left. */
function useReturn({ kind, returnTo }: FollowedPayment) {
  const closeCheckout = useCloseCheckout();
  // Closing the checkout is enough for a scan pass; a question pack needs one more step back.
  return () =>
    closeCheckout(returnTo, () => {
      // Packs are chosen on a screen of their own above the discussion.
      if (kind === 'questionPack') goBackOr(returnTo);
    });
}

/** Waits for what the payment brings, and goes on with it. */
function useFollowedPayment(payment: FollowedPayment, onGranted: () => void) {
  const { phase, grantId, refund } = useOutcome(payment.id, payment.kind);
  const action = payment.kind === 'scanPass' ? payment.action : null;
  // Stands before the effect that leaves: effects of one component run in order, so the pass is in
  // the store by the time the scan is shown again. It does not wait for focus.
  useEffect(() => {
    if (grantId && action) useScanPassHandoffStore.getState().hand({ passId: grantId, action });
  }, [grantId, action]);
  // If another screen is open meanwhile, it stays open.
  const isFocused = useIsFocused();
  // A grant that arrives while another screen is in front takes effect when this one gets the
  // focus back.
  const isReady = Boolean(grantId) && isFocused;
  // onGranted is a new function on each render. As a dependency it would run the effect again and
  // could leave twice; this way the latest one is called without being one.
  const goOn = useEffectEvent(onGranted);
  useEffect(() => {
    if (isReady) goOn();
  }, [isReady]);
  return { phase, refund };
}

/**
 * Succeeded keeps the waiting text, since the screen still has to move on by itself. There is no
 * entry for refund, so the phase must be checked before it is looked up here.
 */
const TEXTS = {
  scanPass: {
    waiting: 'scanWaiting',
    succeeded: 'scanWaiting',
    failed: 'scanFailed',
    timeout: 'scanTimeout',
    back: 'backToScan',
  },
  questionPack: {
    waiting: 'assistantWaiting',
    succeeded: 'assistantWaiting',
    failed: 'assistantFailed',
    timeout: 'assistantTimeout',
    back: 'backToAssistant',
  },
} as const;

function FollowedScreen({ payment, isReal }: { payment: FollowedPayment; isReal: boolean }) {
  const { t } = useTranslation('checkout');
  const leave = useReturn(payment);
  // The same function serves "back", the button and the automatic return, so all three end in the
  // same place.
  const { phase, refund } = useFollowedPayment(payment, leave);
  const texts = TEXTS[payment.kind];
  return (
    <Screen
      title={t('pending.title')}
      onBack={leave}
      footer={<Button kind="secondary" title={t(`pending.${texts.back}`)} onPress={leave} />}
    >
      <Status phase={phase} />
      {refund && <RefundNotice refund={refund} />}
      {isReal && phase !== 'failed' && phase !== 'refund' && <AskedNotice />}
      {phase === 'waiting' && (
        <View style={styles.progress}>
          <ScannerProgressBar
            steps={[
              t('pending.scanStepSent'),
              t('pending.scanStepApprove'),
              t('pending.scanStepConfirming'),
            ]}
            stepIntervalMs={6000}
            longWaitThresholdMs={45_000}
            longWaitMessage={t('pending.scanLongWait')}
          />
        </View>
      )}
      {phase !== 'refund' && (
        <Txt color="textSecondary" center>
          {t(`pending.${texts[phase]}`)}
        </Txt>
      )}
    </Screen>
  );
}

const styles = StyleSheet.create({
  status: { flexDirection: 'row', justifyContent: 'space-between' },
  progress: { paddingVertical: spacing.md },
});
