/*
 * Holds the reads and the one write behind the staff's ticket screens. The list and the single
 * ticket share the `KEY` prefix, so one invalidation after a change of status reaches both.
 */
import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { isId } from '#/core/ids';
import { procedurePages } from '#/core/paging';
import { queryClient } from '#/core/query';
import type { SupportTicketStatus } from '#/features/support/tickets';
import type { PillTone } from '../kit/dashboard-kit';

/**
 * The order here is the order of the chips and filter choices on screen.
 */
export const TICKET_STATUSES: readonly SupportTicketStatus[] = ['OPEN', 'IN_PROGRESS', 'RESOLVED'];

export const STATUS_TONES: Record<SupportTicketStatus, PillTone> = {
  OPEN: 'warning',
  IN_PROGRESS: 'info',
  RESOLVED: 'success',
};

const KEY = ['admin', 'support'];

export const ticketsQuery = (status: SupportTicketStatus | null, search: string) =>
  procedurePages({
    queryKey: [...KEY, 'list', status, search],
    // An empty search is sent as null, and `page` adds the paging arguments.
    read: async (page) =>
      unwrap(
        await supabase.rpc('admin_search_support_tickets', {
          p_status: status,
          p_search: search || null,
          ...page,
        }),
      ),
  });

export type AdminSupportTicket = NonNullable<Awaited<ReturnType<typeof fetchTicket>>>;

async function fetchTicket(id: string) {
  // A malformed id never reaches the database and ends as null, just like an id without a ticket.
  if (!isId(id)) return null;
  return unwrap(await supabase.rpc('admin_get_support_ticket', { p_ticket_id: id }).maybeSingle());
}

export const adminTicketQuery = (id: string) =>
  queryOptions({ queryKey: [...KEY, 'ticket', id], queryFn: () => fetchTicket(id) });

export async function setTicketStatus(id: string, status: SupportTicketStatus): Promise<void> {
  unwrap(
    await supabase.rpc('admin_update_support_ticket_status', { p_ticket_id: id, p_status: status }),
  );
  // Awaited, so the caller's action also covers the refetch of the queries on screen.
  await queryClient.invalidateQueries({ queryKey: KEY });
}
