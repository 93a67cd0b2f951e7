import { queryOptions, useQuery } from '@tanstack/react-query';
import { type ActiveActor, actorId } from '#/core/actor';
import { supabase } from '#/core/client';
import { unwrap, unwrapCount } from '#/core/errors';
import { useRealtimeRefresh } from '#/core/realtime';

async function pageHasUnread(pageId: string): Promise<boolean> {
  const unread = unwrapCount(
    await supabase
      .from('notifications')
      .select('id', { count: 'exact', head: true })
      .eq('recipient_page_id', pageId)
      .eq('type', 'MESSAGE')
      .is('read_at', null),
  );
  return unread > 0;
}

async function accountHasUnread(accountId: string): Promise<boolean> {
  const [memberships, requests] = await Promise.all([
    supabase
      .from('conversation_members')
      .select('last_read_at, conversations(last_message_at)')
      .eq('account_id', accountId)
      .overrideTypes<
        { last_read_at: string | null; conversations: { last_message_at: string | null } | null }[],
        { merge: false }
      >(),
    supabase
      .from('message_requests')
      .select('id', { count: 'exact', head: true })
      .eq('to_account_id', accountId)
      .eq('status', 'PENDING'),
  ]);
  const isUnread = unwrap(memberships).some(({ last_read_at, conversations }) => {
    const last = conversations?.last_message_at;
    return !!last && (!last_read_at || last > last_read_at);
  });
  return isUnread || unwrapCount(requests) > 0;
}

export const unreadMessagesQuery = (actor: ActiveActor) =>
  queryOptions({
    queryKey: ['messages', 'unread', actorId(actor)],
    queryFn: () =>
      actor.kind === 'PAGE' ? pageHasUnread(actor.pageId) : accountHasUnread(actor.accountId),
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
