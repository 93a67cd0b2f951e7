import { useQuery } from '@tanstack/react-query';
import { router, useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { useRealtimeRefresh } from '#/core/realtime';
import { useAccountId } from '#/core/session';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { Loaded } from '#/ui/Loaded';
import { Notice } from '#/ui/Notice';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { appealQuery, decisionQuery } from './decisions';

export function ModerationDecisionScreen() {
  const { t } = useTranslation('moderation');
  const { id } = useLocalSearchParams<{ id: string }>();
  const query = useQuery(decisionQuery(id));
  return (
    <Screen title={t('decision.title')} onBack={() => goBackOr('/(app)/(feed)')}>
      <Loaded query={query}>
        {(decision) =>
          decision ? (
            <>
              <Card>
                <Txt size="lg" weight="bold">
                  {decision.action ?? t('decision.fallbackAction')}
                </Txt>
                <Txt size="sm" color="textSecondary">
                  {t('decision.policyLabel', { code: decision.policy_code ?? '—' })}
                </Txt>
                {decision.duration_days && (
                  <Txt size="sm" color="textSecondary">
                    {t('decision.durationLabel', { days: decision.duration_days })}
                  </Txt>
                )}
                {decision.rationale && <Txt>{decision.rationale}</Txt>}
              </Card>
              <Appeal decisionId={decision.id} />
            </>
          ) : (
            <EmptyState icon="document-text-outline" title={t('decision.notFound')} />
          )
        }
      </Loaded>
    </Screen>
  );
}

/** A decision is appealed once: then its state stands below the button. */
function Appeal({ decisionId }: { decisionId: string }) {
  const { t } = useTranslation('moderation');
  const accountId = useAccountId() ?? '';
  const query = useQuery(appealQuery(decisionId, accountId));
  useRealtimeRefresh(
    'appeal',
    query.data ? [{ table: 'ai_appeals', filter: `decision_id=eq.${decisionId}` }] : [],
    () => void query.refetch(),
  );
  const write = () =>
    router.push({
      pathname: '/(app)/(modals)/moderation/appeal/[decisionId]/new',
      params: { decisionId },
    });
  return (
    <Loaded query={query}>
      {(appeal) => (
        <>
          <Button title={t('decision.appealButton')} disabled={appeal !== null} onPress={write} />
          {appeal && <AppealState {...appeal} />}
        </>
      )}
    </Loaded>
  );
}

function AppealState({ status, outcome }: { status: string; outcome: string | null }) {
  const { t } = useTranslation('moderation');
  if (status === 'PENDING') return <Notice text={t('decision.appealPending')} />;
  if (outcome === 'ACCEPTED') return <Notice tone="success" text={t('decision.appealAccepted')} />;
  return <Notice tone="warning" text={t('decision.appealRejected')} />;
}
