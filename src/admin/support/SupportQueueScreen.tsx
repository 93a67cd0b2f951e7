/*
 * Lists the support tickets for staff, narrowed by status and by a search text. Both are arguments
 * of `ticketsQuery` and part of its cache key, so changing either one asks the server for another
 * list instead of filtering the loaded rows. A realtime change in the tickets table refreshes the
 * list on screen. Pressing a row opens that ticket on its own screen.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useRealtimeRefresh } from '#/core/realtime';
import type { SupportTicketStatus } from '#/features/support/tickets';
import { FilterBar } from '#/ui/FilterBar';
import { PagedList } from '#/ui/PagedList';
import { RelativeTime } from '#/ui/RelativeTime';
import { EmptyState } from '#/ui/states';
import { spacing } from '#/ui/tokens';
import { ListRow, Pill } from '../kit/dashboard-kit';
import { useDebouncedText } from '../kit/use-debounced-text';
import { usePagedList } from '../kit/use-paged-list';
import { AdminSidebarShell } from '../shell/AdminSidebarShell';
import { STATUS_TONES, TICKET_STATUSES, ticketsQuery } from './tickets';

/**
 * `ALL` exists only as a choice on this screen; the query has no such status and takes null
 * instead.
 */
type Filter = SupportTicketStatus | 'ALL';

export function SupportQueueScreen() {
  const { t } = useTranslation(['admin', 'support', 'screens']);
  // The queue starts on the tickets still open. Pressing the active choice again clears it: with
  // OPEN active, a second press on OPEN sets `ALL`.
  const [filter, setFilter] = useState<Filter>('OPEN');
  const [search, setSearch] = useState('');
  // `ALL` becomes null here, while `RESOLVED`, for example, goes through unchanged.
  const status = filter === 'ALL' ? null : filter;
  // The field shows `search` at once, but the query gets the debounced text, so a request isn't
  // started for each letter typed.
  const { list, refresh } = usePagedList(ticketsQuery(status, useDebouncedText(search)));
  // Listens to the whole table, because a new ticket or a change of status can add a row to the
  // current filter or take one out.
  useRealtimeRefresh('admin-support-queue', [{ table: 'support_tickets' }], () => void refresh());
  return (
    <AdminSidebarShell activeKey="supportQueue" title={t('screens:SCREEN-227.title')}>
      <PagedList
        {...list}
        keyOf={({ id }) => id}
        header={
          <View style={styles.header}>
            <FilterBar<Filter>
              search={search}
              onSearch={setSearch}
              maxLength={100}
              placeholder={t('supportTickets.searchPlaceholder')}
              label={t('supportTickets.statusSectionTitle')}
              active={filter}
              onChange={(chosen) => setFilter(chosen === filter ? 'ALL' : chosen)}
              choices={[
                { key: 'ALL', label: t('moderationQueue.filterAll') },
                ...TICKET_STATUSES.map((key) => ({
                  key,
                  label: t(`support:ticket.status.${key}`),
                })),
              ]}
            />
          </View>
        }
        empty={<EmptyState icon="help-buoy-outline" title={t('moderationQueue.empty')} />}
        renderItem={(ticket) => (
          <ListRow
            icon="help-buoy-outline"
            title={ticket.title}
            titleLines={2}
            subtitle={[
              ticket.author_name || ticket.author_handle || '—',
              ...(ticket.has_images ? [t('supportTickets.hasImages')] : []),
            ].join(' · ')}
            trailing={
              <View style={styles.end}>
                <Pill
                  label={t(`support:ticket.status.${ticket.status}`)}
                  tone={STATUS_TONES[ticket.status]}
                />
                <RelativeTime iso={ticket.created_at} />
              </View>
            }
            onPress={() =>
              router.push({ pathname: '/(admin)/support/[id]', params: { id: ticket.id } })
            }
          />
        )}
      />
    </AdminSidebarShell>
  );
}

const styles = StyleSheet.create({
  header: { paddingVertical: spacing.md },
  end: { alignItems: 'flex-end', gap: spacing.xs, maxWidth: '45%' },
});
