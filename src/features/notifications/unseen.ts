import { queryOptions, useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';
import { type ActiveActor, recipientColumn } from '#/core/actor';
import { supabase } from '#/core/client';
import { unwrapCount } from '#/core/errors';
import { useRealtimeRefresh } from '#/core/realtime';
import { clearNotificationTray, setBadgeCount } from '#/platform/badge';

/** How many notifications the acting identity has not seen. */
export function unseenCountQuery(actor: ActiveActor) {
  const [column, id] = recipientColumn(actor);
  return queryOptions({
    queryKey: ['notifications', 'unseen', id],
    queryFn: async () =>
      unwrapCount(
        await supabase
          .from('notifications')
          .select('id', { count: 'exact', head: true })
          .eq(column, id)
          .is('seen_at', null),
      ),
  });
}

/** That number, kept up to date; undefined until it is known. */
export function useUnseenNotifications(actor: ActiveActor): number | undefined {
  const [column, id] = recipientColumn(actor);
  const { data, refetch } = useQuery(unseenCountQuery(actor));
  useRealtimeRefresh(
    'feed-notifications',
    [{ table: 'notifications', filter: `${column}=eq.${id}` }],
    refetch,
  );
  return data;
}

/** Updates the badge of the app's icon, and clears the phone's notifications when the count is 0. */
export function useNotificationBadgeSync(count: number | undefined): void {
  useEffect(() => {
    if (count === undefined) return;
    setBadgeCount(count).catch(() => undefined);
    if (count === 0) clearNotificationTray().catch(() => undefined);
  }, [count]);
}
