/*
 * Tells whether the moderation queue should carry a dot for the signed-in account. One query reads
 * when the account last saw the queue, then counts the open cases updated after that. A realtime
 * subscription on both tables invalidates the cached answer, so a changed case or a newer look
 * leads to a fresh count.
 */
import { queryOptions, useQuery } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap, unwrapCount } from '#/core/errors';
import { queryClient } from '#/core/query';
import { useRealtimeRefresh } from '#/core/realtime';
import { useAccountId } from '#/core/session';

/**
 * Stands in for the last look of an account that has no row yet, so open cases updated since 1970
 * count as new.
 */
const BEFORE_ALL = '1970-01-01T00:00:00Z';

async function hasNewCases(accountId: string): Promise<boolean> {
  const view = unwrap(
    await supabase
      .from('admin_moderation_queue_views')
      .select('last_seen_at')
      .eq('account_id', accountId)
      .maybeSingle(),
  );
  const count = unwrapCount(
    await supabase
      .from('moderation_cases')
      .select('id', { count: 'exact', head: true })
      .eq('status', 'OPEN')
      .gt('updated_at', view?.last_seen_at ?? BEFORE_ALL),
  );
  return count > 0;
}

const newCasesQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['admin', 'new-cases', accountId],
    queryFn: () => hasNewCases(accountId),
  });

/** Whether an open case has changed since the person last looked at the moderation queue. */
export function useQueueDot(): boolean {
  const accountId = useAccountId() ?? '';
  const { data } = useQuery({ ...newCasesQuery(accountId), enabled: !!accountId });
  useRealtimeRefresh(
    'admin-moderation-queue-badge',
    accountId
      ? [
          { table: 'moderation_cases' },
          { table: 'admin_moderation_queue_views', filter: `account_id=eq.${accountId}` },
        ]
      : [],
    () => queryClient.invalidateQueries({ queryKey: newCasesQuery(accountId).queryKey }),
  );
  return data ?? false;
}
