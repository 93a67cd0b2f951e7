import { useInfiniteQuery } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { CenteredContainer } from '#/ui/CenteredContainer';
import { PagedList } from '#/ui/PagedList';
import { RelativeTime } from '#/ui/RelativeTime';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { Card, ListRow, listRowCardStyle } from '../kit/dashboard-kit';
import { AdminSidebarShell } from '../shell/AdminSidebarShell';
import { type AuditLogEntry, auditLogQuery } from './audit-log';

export function AdminAuditLogScreen() {
  const { t } = useTranslation('admin');
  const query = useInfiniteQuery({ ...auditLogQuery, subscribed: useIsFocused() });
  const entries = query.data?.pages.flat() ?? [];
  return (
    <AdminSidebarShell activeKey="auditLog" title={t('auditLog.title')}>
      <CenteredContainer scrollable={false}>
        <PagedList
          query={query}
          items={entries}
          keyOf={({ id }) => id}
          header={
            <Txt size="sm" color="textSecondary" style={styles.header}>
              {query.data && t('auditLog.loadedCount', { count: entries.length })}
            </Txt>
          }
          empty={<EmptyState icon="receipt-outline" title={t('auditLog.empty')} />}
          renderItem={(entry) => <Entry entry={entry} />}
        />
      </CenteredContainer>
    </AdminSidebarShell>
  );
}

function Entry({ entry }: { entry: AuditLogEntry }) {
  const { t } = useTranslation('admin');
  const { action, actor_account_id, target_type: type, target_id: id, occurred_at } = entry;
  const actor = t('auditLog.actor', { actor: actor_account_id ?? t('auditLog.systemActor') });
  return (
    <View style={styles.row}>
      <Card style={listRowCardStyle}>
        <ListRow
          icon="receipt-outline"
          title={action}
          subtitleLines={6}
          subtitle={type ? `${actor} · ${t('auditLog.target', { type, id: id ?? '' })}` : actor}
          trailing={<RelativeTime iso={occurred_at} />}
        />
      </Card>
    </View>
  );
}

const styles = StyleSheet.create({
  header: { minHeight: 20, marginVertical: spacing.md },
  row: { paddingBottom: spacing.sm },
});
