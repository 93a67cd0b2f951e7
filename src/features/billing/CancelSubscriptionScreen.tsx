import { useQuery } from '@tanstack/react-query';
import { useIsFocused, useLocalSearchParams, useNavigation } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { isAnswerLost } from '#/core/errors';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Loaded } from '#/ui/Loaded';
import { Notice } from '#/ui/Notice';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { Txt } from '#/ui/Txt';
import { useAction } from '#/ui/use-action';
import { useReady } from '#/ui/use-ready';
import { ForSubject } from './components/ForSubject';
import { usePlanName } from './components/PlanName';
import { PlanSummaryCard } from './components/subscription-cards';
import { subscriptionRoute } from './navigation';
import { pageOf, type Subject, type SubjectParams } from './subject';
import { cancelSubscription, type Subscription, subscriptionQuery } from './subscription';

/** Ends the plan of a Page or of the person, after asking once more. */
export function CancelSubscriptionScreen() {
  const pageId = pageOf(useLocalSearchParams<SubjectParams>());
  return <ForSubject pageId={pageId}>{(subject) => <Cancel subject={subject} />}</ForSubject>;
}

function Cancel({ subject }: { subject: Subject }) {
  const { t } = useTranslation(['billing', 'common']);
  const query = useQuery({ ...subscriptionQuery(subject), subscribed: useIsFocused() });
  // What the question is about: another plan may have been paid meanwhile, or one more month of it.
  const [confirmed, setConfirmed] = useState<Subscription | null>(null);
  // Reading the same again leaves the same object.
  const isConfirming = confirmed !== null && confirmed === query.data;
  const isReady = useReady(isConfirming);
  const leave = () => goBackOr(subscriptionRoute(subject));
  const navigation = useNavigation();
  const cancel = useAction(
    async () => {
      await cancelSubscription(subject, confirmed!).catch((error) => {
        // It may have ended all the same, and another plan gone on: that one is asked about anew.
        if (isAnswerLost(error)) setConfirmed(null);
        throw error;
      });
      setConfirmed(null);
      if (navigation.isFocused()) leave();
    },
    { about: query.data },
  );
  // Ending it changes it, too.
  const hasChanged = confirmed !== null && !isConfirming && !cancel.busy;
  const nameOf = usePlanName(subject.pageId !== null);
  return (
    <Screen title={t('cancel.topBarTitle')} onBack={leave}>
      <Loaded query={query}>
        {(plan) =>
          plan.tier === 'FREE' ? (
            <ErrorTooltip message={t('common:error.cancelNothingToCancel')} />
          ) : (
            <>
              <PlanSummaryCard
                isPage={subject.pageId !== null}
                tier={plan.tier}
                price={plan.price}
                active={plan.active}
              />
              <Notice
                tone="danger"
                text={
                  plan.resumes
                    ? t('cancel.resumesWarning', { plan: nameOf(plan.resumes) })
                    : t('cancel.warning')
                }
              />
              <ErrorTooltip
                message={cancel.error ?? (hasChanged ? t('common:error.cancelPlanChanged') : null)}
              />
              {isConfirming ? (
                <>
                  <Txt weight="semibold" center>
                    {t('cancel.confirmPrompt')}
                  </Txt>
                  <Button
                    kind="danger"
                    title={t('cancel.confirmButton')}
                    busy={cancel.busy}
                    disabled={!isReady}
                    onPress={cancel.run}
                  />
                  <Button
                    kind="ghost"
                    title={t('cancel.keepButton')}
                    disabled={cancel.busy}
                    onPress={() => setConfirmed(null)}
                  />
                </>
              ) : (
                <Button
                  kind="quietDanger"
                  title={t('cancel.startButton')}
                  onPress={() => setConfirmed(plan)}
                />
              )}
            </>
          )
        }
      </Loaded>
    </Screen>
  );
}
