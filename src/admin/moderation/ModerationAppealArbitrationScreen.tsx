import { useQuery } from '@tanstack/react-query';
import { router, useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useRealtimeRefresh } from '#/core/realtime';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Loaded } from '#/ui/Loaded';
import { Notice } from '#/ui/Notice';
import { goBackOr } from '#/ui/navigation';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { ListRow, SectionHeader } from '../kit/dashboard-kit';
import { DetailScreen } from '../kit/WithRight';
import { useMayStaff } from '../roles';
import { type Appeal, appealQuery, appealsChanged, appellantName, resolveAppeal } from './appeals';
import { TargetIcon } from './TargetIcon';

export function ModerationAppealArbitrationScreen() {
  const { t } = useTranslation('admin');
  const { id } = useLocalSearchParams<{ id: string }>();
  const query = useQuery(appealQuery(id));
  useRealtimeRefresh(
    'admin-appeal',
    query.data ? [{ table: 'ai_appeals', filter: `id=eq.${id}` }] : [],
    appealsChanged,
  );
  return (
    <DetailScreen
      permission="PERM-MODERATION"
      title={t('appealDetail.title')}
      onBack={() => goBackOr('/(admin)/moderation/appeals')}
    >
      <Loaded query={query}>
        {(appeal) =>
          appeal ? (
            <Arbitration key={appeal.id} appeal={appeal} />
          ) : (
            <EmptyState icon="swap-horizontal-outline" title={t('appealDetail.notFound')} />
          )
        }
      </Loaded>
    </DetailScreen>
  );
}

function Arbitration({ appeal }: { appeal: Appeal }) {
  const { t } = useTranslation('admin');
  return (
    <>
      <Txt size="lg" weight="bold">
        {appellantName(appeal)}
      </Txt>
      {appeal.decision && <Contested decision={appeal.decision} />}
      <Card>
        <SectionHeader title={t('appealDetail.argument')} />
        <Txt selectable>{appeal.argument || '—'}</Txt>
      </Card>
      <Ruling appeal={appeal} />
    </>
  );
}

/** The decision, with the way to what it was about. */
function Contested({ decision }: { decision: NonNullable<Appeal['decision']> }) {
  const { t } = useTranslation(['admin', 'moderation']);
  const { action, duration_days: days, rationale, case: about } = decision;
  return (
    <Card>
      <SectionHeader title={t('appealDetail.contestedDecision')} />
      <Txt weight="semibold">{action ?? t('moderationCase.fallbackReason')}</Txt>
      {!!days && (
        <Txt size="sm" color="textSecondary">
          {t('moderation:decision.durationLabel', { days })}
        </Txt>
      )}
      {rationale && <Txt>{rationale}</Txt>}
      {about && (
        <ListRow
          leading={<TargetIcon type={about.target_type} />}
          title={t('moderationCase.title', { type: t(`targetTypes.${about.target_type}`) })}
          onPress={() =>
            router.push({ pathname: '/(admin)/moderation/case/[id]', params: { id: about.id } })
          }
        />
      )}
    </Card>
  );
}

/** What became of the contested decision. */
function outcomeOf({ outcome, decision }: Appeal) {
  if (outcome !== 'ACCEPTED') return 'resolvedRejected';
  if (decision?.action !== 'REMOVE_CONTENT') return 'resolvedAccepted';
  return decision.restored_at ? 'resolvedRestored' : 'resolvedNotRestored';
}

function Ruling({ appeal }: { appeal: Appeal }) {
  const { id, status, outcome, decision } = appeal;
  const { t } = useTranslation('admin');
  const mayRule = useMayStaff('PERM-APPEALS');
  const resolve = useAction((answer: 'ACCEPTED' | 'REJECTED') => resolveAppeal(id, answer));
  if (status === 'RESOLVED') {
    return (
      <>
        {/* Somebody else may have been faster. */}
        <ErrorTooltip message={resolve.error} />
        <Notice
          tone={outcome === 'ACCEPTED' ? 'success' : 'warning'}
          text={t(`appealDetail.${outcomeOf(appeal)}`)}
        />
      </>
    );
  }
  if (!mayRule) return <Notice text={t('appealDetail.notPermitted')} />;
  const isFinal = decision?.action === 'DELETE';
  return (
    <>
      <ErrorTooltip message={resolve.error} />
      {isFinal && <Notice text={t('appealDetail.final')} />}
      <View style={styles.buttons}>
        <Button
          kind="secondary"
          title={t('appealDetail.reject')}
          disabled={resolve.busy}
          onPress={() => resolve.run('REJECTED')}
          style={styles.button}
        />
        {!isFinal && (
          <Button
            title={t(
              decision?.action === 'REMOVE_CONTENT'
                ? 'appealDetail.acceptRemoval'
                : 'appealDetail.accept',
            )}
            disabled={resolve.busy}
            onPress={() => resolve.run('ACCEPTED')}
            style={styles.button}
          />
        )}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  // Side by side where their words have room.
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  button: { flexGrow: 1, flexBasis: 260 },
});
