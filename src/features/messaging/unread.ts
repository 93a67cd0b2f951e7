import { queryOptions, useQuery } from '@tanstack/react-query';
import { type ActiveActor, actorId, actorPageId } from '#/core/actor';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { useRealtimeRefresh } from '#/core/realtime';

const unreadMessagesQuery = (actor: ActiveActor) =>
  queryOptions({
    queryKey: ['messages', 'unread', actorId(actor)],
    queryFn: async () =>
      unwrap(await supabase.rpc('get_messages_waiting', { p_page_id: actorPageId(actor) })),
  });

/** Whether messages, or requests to write, wait for the acting identity. */
export function useHasUnreadMessages(actor: ActiveActor): boolean {
  const { accountId } = actor;
  const { data = false, refetch } = useQuery(unreadMessagesQuery(actor));
  useRealtimeRefresh(
    'feed-messages',
    [
      { table: 'messages' },
      { table: 'conversation_members', filter: `account_id=eq.${accountId}` },
      { table: 'message_requests', filter: `to_account_id=eq.${accountId}` },
    ],
    refetch,
  );
  return data;
}
