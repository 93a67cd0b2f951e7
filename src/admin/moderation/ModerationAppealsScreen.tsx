/*
 * Shows staff the list of appeals, under two tiles that count the waiting and the answered ones.
 * One query feeds the tiles, the list and the empty state, so the three agree. A realtime change
 * in `ai_appeals` invalidates the cached appeals, and the query brings the new rows back here.
 * Pressing a row hands the next screen nothing but the appeal's id.
 */
import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useRealtimeRefresh } from '#/core/realtime';
import { Icon } from '#/ui/Icon';
import { PagedList } from '#/ui/PagedList';
import { RelativeTime } from '#/ui/RelativeTime';
import { StatTiles } from '#/ui/StatTiles';
import { EmptyState } from '#/ui/states';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import { Card, ListRow, listRowCardStyle, Pill } from '../kit/dashboard-kit';
import { AdminSidebarShell } from '../shell/AdminSidebarShell';
import { type Appeal, appealsChanged, appealsQuery, appellantName } from './appeals';

export function ModerationAppealsScreen() {
  const { t } = useTranslation('admin');
  // While another screen covers this one the query is not subscribed: changes in the cache do not
  // render it, and an invalidation finds no observer here to refetch for.
  const query = useQuery({ ...appealsQuery, subscribed: useIsFocused() });
  useRealtimeRefresh('admin-appeals', [{ table: 'ai_appeals' }], appealsChanged);
  // An empty list stands in until the first answer, so the counting below works. The header waits
  // for `query.data`, so no false zeros are shown meanwhile.
  const appeals = query.data ?? [];
  // Whatever is not PENDING counts as resolved: of 5 appeals with 2 pending, the tiles say 2 and
  // 3.
  const pending = appeals.filter(({ status }) => status === 'PENDING').length;
  return (
    <AdminSidebarShell
      activeKey="appealsQueue"
      // Who may not decide them may still read them.
      permission="PERM-MODERATION"
      title={t('appealsQueue.title')}
    >
      <PagedList
        query={query}
        items={appeals}
        keyOf={({ id }) => id}
        header={
          query.data && (
            <View style={styles.summary}>
              <StatTiles
                stats={[
                  { label: t('appealsQueue.statusPending'), value: pending },
                  { label: t('appealsQueue.statusResolved'), value: appeals.length - pending },
                ]}
              />
            </View>
          )
        }
        empty={<EmptyState icon="swap-horizontal-outline" title={t('appealsQueue.empty')} />}
        renderItem={(appeal) => <AppealRow appeal={appeal} />}
      />
    </AdminSidebarShell>
  );
}

function AppealRow({
  appeal,
}: {
  /**
   * Picked field by field, because `Appeal` is typed after the read of a single appeal, with its
   * decision, which the rows of the list do not carry.
   */
  appeal: Pick<Appeal, 'id' | 'account_id' | 'appellant' | 'argument' | 'status' | 'created_at'>;
}) {
  const { t } = useTranslation('admin');
  const colors = useColors();
  const name = appellantName(appeal);
  // Decides the pill's tone, its label and the accessibility hint together, so what is read aloud
  // matches what is seen.
  const isPending = appeal.status === 'PENDING';
  return (
    <Card
      style={[listRowCardStyle, styles.row]}
      accessibilityLabel={t('appealsQueue.rowAccessibilityLabel', { name })}
      accessibilityHint={t(
        isPending ? 'appealsQueue.statusPending' : 'appealsQueue.statusResolved',
      )}
      onPress={() =>
        router.push({ pathname: '/(admin)/moderation/appeal/[id]', params: { id: appeal.id } })
      }
    >
      <ListRow
        avatar={{
          size: 40,
          name: appeal.appellant?.profile?.display_name ?? appeal.account_id,
          seed: appeal.account_id,
        }}
        title={name}
        titleLines={2}
        subtitle={appeal.argument}
        style={styles.bare}
        trailing={
          <View style={styles.end}>
            <View style={styles.state}>
              <Pill
                tone={isPending ? 'warning' : 'neutral'}
                label={t(isPending ? 'appealsQueue.statusPending' : 'appealsQueue.statusResolved')}
              />
              <RelativeTime iso={appeal.created_at} />
            </View>
            <Icon name="chevron-forward" size={iconSize.sm} color={colors.textSecondary} />
          </View>
        }
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  summary: { paddingVertical: spacing.md },
  row: { marginBottom: spacing.sm },
  bare: { minHeight: 0, paddingVertical: 0 },
  end: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  state: { alignItems: 'flex-end', gap: spacing.xs },
});
