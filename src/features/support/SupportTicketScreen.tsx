/*
 * Shows one ticket, named by the `id` route parameter: its status, title, date, description and
 * photos. The data comes from `ticketQuery`; a realtime subscription refetches it when the row is
 * updated, so a new status appears while the screen is open. The query gives null for an id that
 * is malformed or matches no visible ticket, and the screen then shows an empty state instead of
 * an error.
 */
import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useRealtimeRefresh } from '#/core/realtime';
import { formatDateTime } from '#/ui/dates';
import { Icon, type IconName } from '#/ui/Icon';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import { TicketPhotos } from './TicketPhotos';
import { type SupportTicketStatus, ticketQuery } from './tickets';

/**
 * The `Record` type asks for an icon for every status, so a status added to the database types
 * fails type checking until it has one here.
 */
const STATUS_ICONS: Record<SupportTicketStatus, IconName> = {
  OPEN: 'time-outline',
  IN_PROGRESS: 'sync-outline',
  RESOLVED: 'checkmark-circle-outline',
};

export function SupportTicketScreen() {
  const { t, i18n } = useTranslation('support');
  const { id } = useLocalSearchParams<{ id: string }>();
  const query = useQuery(ticketQuery(id));
  // The list stays empty until a ticket has loaded, so an id without a ticket is never watched. An
  // update only triggers a refetch, which also brings the photo paths that the row itself doesn't
  // hold.
  useRealtimeRefresh(
    'support-ticket',
    query.data ? [{ table: 'support_tickets', event: 'UPDATE', filter: `id=eq.${id}` }] : [],
    () => void query.refetch(),
  );
  return (
    <Screen title={t('ticket.title')} onBack={() => goBackOr('/(app)/(support)/support')}>
      <Loaded query={query}>
        {(ticket) =>
          ticket ? (
            <>
              <Status status={ticket.status} />
              <View style={styles.head}>
                <Txt heading={2} size="lg" weight="bold">
                  {ticket.title}
                </Txt>
                <Txt size="sm" color="textSecondary">
                  {t('ticket.submittedOn', {
                    date: formatDateTime(ticket.created_at, i18n.language, 'longDate'),
                  })}
                </Txt>
              </View>
              <Txt>{ticket.description}</Txt>
              <TicketPhotos
                size={96}
                paths={ticket.media.map(({ storage_path }) => storage_path)}
              />
            </>
          ) : (
            <EmptyState icon="help-buoy-outline" title={t('ticket.notFound')} />
          )
        }
      </Loaded>
    </Screen>
  );
}

/**
 * `aria-live` lets a screen reader announce a status that changes while the screen is open.
 */
function Status({ status }: { status: SupportTicketStatus }) {
  const colors = useColors();
  const { t } = useTranslation('support');
  return (
    <View aria-live="polite" style={styles.status}>
      <Icon name={STATUS_ICONS[status]} size={iconSize.md} color={colors.primary} />
      <Txt weight="semibold">{t(`ticket.status.${status}`)}</Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  status: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  head: { gap: spacing.xs },
});
