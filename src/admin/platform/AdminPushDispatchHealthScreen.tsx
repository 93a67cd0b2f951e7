import { useQuery } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Loaded } from '#/ui/Loaded';
import { RelativeTime } from '#/ui/RelativeTime';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { Card, ListRow, Pill, SectionHeader } from '../kit/dashboard-kit';
import { PlatformPage } from './PlatformPage';
import { type PushHealth, pushHealthQuery, pushStateOf } from './push-health';

const LOOKS = {
  healthy: { tone: 'success', icon: 'checkmark-circle' },
  degraded: { tone: 'warning', icon: 'alert-circle' },
  down: { tone: 'danger', icon: 'close-circle' },
  notConfigured: { tone: 'danger', icon: 'close-circle' },
} as const;

/** Whether notifications reach people's phones. */
export function AdminPushDispatchHealthScreen() {
  const { t } = useTranslation('admin');
  const query = useQuery({ ...pushHealthQuery, subscribed: useIsFocused() });
  return (
    <PlatformPage activeKey="pushHealth" title={t('pushHealth.title')}>
      <SectionHeader
        title={t('pushHealth.title')}
        actionLabel={t('pushHealth.refresh')}
        onActionPress={() => query.refetch()}
      />
      <Loaded query={query}>{(health) => <Health health={health} />}</Loaded>
    </PlatformPage>
  );
}

function Health({ health }: { health: PushHealth | null }) {
  const { t } = useTranslation('admin');
  const state = pushStateOf(health);
  return (
    <Card style={styles.card}>
      <View style={styles.state}>
        <Pill label={t(`pushHealth.status.${state}`)} {...LOOKS[state]} />
      </View>
      {state === 'notConfigured' || !health ? (
        <Txt>{t('pushHealth.notConfiguredText')}</Txt>
      ) : (
        <View>
          <ListRow
            icon="time-outline"
            title={t('pushHealth.lastRun')}
            subtitle={
              health.last_status
                ? t(
                    `pushHealth.runStatus.${health.last_status === 'succeeded' ? 'succeeded' : 'failed'}`,
                  )
                : undefined
            }
            trailing={<When at={health.last_run_at} never={t('pushHealth.neverRun')} />}
          />
          <ListRow
            icon="checkmark-done-outline"
            title={t('pushHealth.lastSuccess')}
            trailing={<When at={health.last_success_at} never={t('pushHealth.neverSucceeded')} />}
          />
          <ListRow
            icon="warning-outline"
            title={t('pushHealth.consecutiveFailures')}
            trailing={
              <Txt size="sm" color="textSecondary">
                {t('pushHealth.consecutiveFailuresValue', {
                  count: health.consecutive_failures ?? 0,
                })}
              </Txt>
            }
          />
        </View>
      )}
      {state !== 'healthy' && (
        <Txt size="sm" color="textSecondary">
          {t('pushHealth.vaultHint')}
        </Txt>
      )}
    </Card>
  );
}

const When = ({ at, never }: { at: string | null; never: string }) =>
  at ? (
    <RelativeTime iso={at} />
  ) : (
    <Txt size="xs" color="textSecondary">
      {never}
    </Txt>
  );

const styles = StyleSheet.create({
  card: { gap: spacing.md },
  state: { flexDirection: 'row' },
});
