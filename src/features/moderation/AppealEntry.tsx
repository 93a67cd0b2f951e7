import { useQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { useRealtimeRefresh } from '#/core/realtime';
import { useAccountId } from '#/core/session';
import { Button } from '#/ui/Button';
import { Loaded } from '#/ui/Loaded';
import { Notice } from '#/ui/Notice';
import { appealQuery, decisionsChanged } from './decisions';

/** A decision is appealed once: then its state stands below the button. */
export function AppealEntry({ decisionId }: { decisionId: string }) {
  const { t } = useTranslation('moderation');
  const accountId = useAccountId() ?? '';
  const query = useQuery(appealQuery(decisionId, accountId));
  useRealtimeRefresh(
    'appeal',
    query.data ? [{ table: 'ai_appeals', filter: `decision_id=eq.${decisionId}` }] : [],
    decisionsChanged,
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
