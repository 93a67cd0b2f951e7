/*
 * Shows one support ticket to staff and lets them move it to another status. The id comes from the
 * route, the row from the shared ticket query, and the loaded row is handed down to the cards. No
 * card keeps a copy of the status: a change invalidates the ticket queries, and the selected chip
 * moves once the fresh row arrives. The realtime subscription refetches the same query when the
 * row is updated elsewhere.
 */
import { useQuery } from '@tanstack/react-query';
import { router, useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useRealtimeRefresh } from '#/core/realtime';
import { TicketPhotos } from '#/features/support/TicketPhotos';
import { Card } from '#/ui/Card';
import { Chip } from '#/ui/Chip';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { ListRow, Pill, SectionHeader } from '../kit/dashboard-kit';
import { DetailScreen } from '../kit/WithRight';
import {
  type AdminSupportTicket,
  adminTicketQuery,
  STATUS_TONES,
  setTicketStatus,
  TICKET_STATUSES,
} from './tickets';

export function AdminSupportTicketScreen() {
  const { t } = useTranslation('admin');
  const { id } = useLocalSearchParams<{ id: string }>();
  const query = useQuery(adminTicketQuery(id));
  // Listens only once a ticket has loaded: an id without a ticket leaves the data null and the
  // table list empty. The filter limits the refetch to updates of this very row.
  useRealtimeRefresh(
    'admin-support-ticket',
    query.data ? [{ table: 'support_tickets', event: 'UPDATE', filter: `id=eq.${id}` }] : [],
    () => void query.refetch(),
  );
  return (
    <DetailScreen permission="PERM-SUPPORT" onBack={() => goBackOr('/(admin)/support/queue')}>
      <Loaded query={query}>
        {(ticket) =>
          ticket ? (
            <Ticket key={ticket.id} ticket={ticket} />
          ) : (
            <EmptyState icon="help-buoy-outline" title={t('supportTickets.notFound')} />
          )
        }
      </Loaded>
    </DetailScreen>
  );
}

function Ticket({ ticket }: { ticket: AdminSupportTicket }) {
  const { t } = useTranslation(['admin', 'support']);
  const { status, author_name: name, author_handle: handle } = ticket;
  // The paths may be null; the empty array then hides the screenshots card altogether.
  const photos = ticket.media_paths ?? [];
  return (
    <>
      <View style={styles.head}>
        <Txt heading={1} size="xl" weight="bold">
          {ticket.title}
        </Txt>
        <Pill label={t(`support:ticket.status.${status}`)} tone={STATUS_TONES[status]} />
      </View>
      <Card>
        <SectionHeader title={t('supportTickets.authorSectionTitle')} />
        <ListRow
          icon="person-outline"
          title={name || '—'}
          subtitle={handle ? `@${handle}` : undefined}
          onPress={() =>
            router.push({ pathname: '/(admin)/accounts/[id]', params: { id: ticket.account_id } })
          }
        />
      </Card>
      <Card>
        <SectionHeader title={t('supportTickets.descriptionSectionTitle')} />
        <Txt selectable>{ticket.description}</Txt>
      </Card>
      {photos.length > 0 && (
        <Card>
          <SectionHeader title={t('supportTickets.screenshotsSectionTitle')} />
          <TicketPhotos paths={photos} size={120} inMemory />
        </Card>
      )}
      <StatusCard ticket={ticket} />
    </>
  );
}

/**
 * Pressing the chip of the current status does nothing, while another chip sends its status at
 * once, with no confirmation. From OPEN, a press on RESOLVED runs `setTicketStatus(id,
 * 'RESOLVED')` without passing through IN_PROGRESS.
 */
function StatusCard({ ticket: { id, status } }: { ticket: AdminSupportTicket }) {
  const { t } = useTranslation(['admin', 'support']);
  // One action serves the whole row of chips, so they are all disabled while a change is under
  // way.
  const change = useAction(setTicketStatus);
  return (
    <Card>
      <SectionHeader title={t('supportTickets.statusSectionTitle')} />
      <ErrorTooltip message={change.error} />
      <View style={styles.chips}>
        {TICKET_STATUSES.map((each) => (
          <Chip
            key={each}
            label={t(`support:ticket.status.${each}`)}
            selected={each === status}
            disabled={change.busy}
            onPress={() => each !== status && change.run(id, each)}
          />
        ))}
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  head: { gap: spacing.sm },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
