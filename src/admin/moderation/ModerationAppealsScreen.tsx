import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useRealtimeRefresh } from '#/core/realtime';
import { Icon } from '#/ui/Icon';
import { PagedList } from '#/ui/PagedList';
import { RelativeTime } from '#/ui/RelativeTime';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import { Card, ListRow, listRowCardStyle, Pill } from '../kit/dashboard-kit';
import { AdminSidebarShell } from '../shell/AdminSidebarShell';
import { type Appeal, appealsChanged, appealsQuery, appellantName } from './appeals';

export function ModerationAppealsScreen() {
  const { t } = useTranslation('admin');
  const query = useQuery({ ...appealsQuery, subscribed: useIsFocused() });
  useRealtimeRefresh('admin-appeals', [{ table: 'ai_appeals' }], appealsChanged);
  const appeals = query.data ?? [];
  const pending = appeals.filter(({ status }) => status === 'PENDING').length;
  return (
    <AdminSidebarShell activeKey="appealsQueue" title={t('appealsQueue.title')}>
      <PagedList
        query={query}
        items={appeals}
        keyOf={({ id }) => id}
        header={query.data && <Summary pending={pending} decided={appeals.length - pending} />}
        empty={<EmptyState icon="swap-horizontal-outline" title={t('appealsQueue.empty')} />}
        renderItem={(appeal) => <AppealRow appeal={appeal} />}
      />
    </AdminSidebarShell>
  );
}

function Summary({ pending, decided }: { pending: number; decided: number }) {
  const { t } = useTranslation('admin');
  const colors = useColors();
  const figure = (value: number, label: string) => (
    <View style={styles.figure}>
      <Txt size="xxl" weight="bold">
        {value}
      </Txt>
      <Txt size="sm" color="textSecondary">
        {label}
      </Txt>
    </View>
  );
  return (
    <Card style={styles.summary}>
      {figure(pending, t('appealsQueue.statusPending'))}
      <View style={[styles.divider, { backgroundColor: colors.border }]} />
      {figure(decided, t('appealsQueue.statusResolved'))}
    </Card>
  );
}

function AppealRow({
  appeal,
}: {
  appeal: Pick<Appeal, 'id' | 'account_id' | 'appellant' | 'argument' | 'status' | 'created_at'>;
}) {
  const { t } = useTranslation('admin');
  const colors = useColors();
  const name = appellantName(appeal);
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
  summary: { flexDirection: 'row', marginVertical: spacing.md, padding: spacing.md },
  figure: { flex: 1, alignItems: 'center' },
  divider: { width: 1, alignSelf: 'stretch' },
  row: { marginBottom: spacing.sm },
  bare: { minHeight: 0, paddingVertical: 0 },
  end: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  state: { alignItems: 'flex-end', gap: spacing.xs },
});
