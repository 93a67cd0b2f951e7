import { infiniteQueryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrapJson } from '#/core/errors';

export interface AuditLogEntry {
  id: string;
  action: string;
  /** Null for the system. */
  actor_account_id: string | null;
  target_type: string | null;
  target_id: string | null;
  occurred_at: string;
}

const PAGE_SIZE = 50;

const readEntries = async (before: string | null) =>
  unwrapJson<AuditLogEntry[]>(
    await supabase.rpc('get_audit_logs', {
      p_limit: PAGE_SIZE,
      ...(before && { p_before: before }),
    }),
  );

/** What staff and the system did, the latest first. */
export const auditLogQuery = infiniteQueryOptions({
  queryKey: ['admin', 'audit-log'],
  initialPageParam: null as string | null,
  queryFn: ({ pageParam }) => readEntries(pageParam),
  // Goes back as the text that came: a date would lose the microseconds that tell entries apart.
  getNextPageParam: (last) =>
    last.length < PAGE_SIZE ? undefined : last[last.length - 1]?.occurred_at,
});
