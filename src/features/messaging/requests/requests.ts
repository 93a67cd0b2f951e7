import { queryOptions } from '@tanstack/react-query';
import { type AuthorInfo, authorKey, fetchAuthorDirectory } from '#/core/authors';
import { supabase } from '#/core/client';
import { unwrap, unwrapCount } from '#/core/errors';
import { queryClient } from '#/core/query';
import { readAll } from '#/core/read-all';

/** Somebody who asks to write to the person, or to be their friend. */
export interface ContactRequest {
  id: string;
  kind: 'message' | 'friend';
  from_account_id: string;
  created_at: string;
  from?: AuthorInfo;
}

const messageRequests = (me: string) =>
  supabase
    .from('message_requests')
    .select('id, from_account_id, created_at', { count: 'exact' })
    .eq('to_account_id', me)
    .eq('status', 'PENDING');

const friendRequests = (me: string) =>
  supabase
    .from('friendships')
    .select('id, from_account_id:requested_by, created_at', { count: 'exact' })
    .eq('status', 'PENDING')
    .neq('requested_by', me)
    .or(`account_a_id.eq.${me},account_b_id.eq.${me}`);

async function fetchRequests(me: string): Promise<ContactRequest[]> {
  const [messages, friends] = await Promise.all([
    readAll(() => messageRequests(me).order('id')),
    readAll(() => friendRequests(me).order('id')),
  ]);
  const requests = [
    ...messages.map((row) => ({ ...row, kind: 'message' as const })),
    ...friends.map((row) => ({ ...row, kind: 'friend' as const })),
  ].sort((a, b) => b.created_at.localeCompare(a.created_at));
  const refs = requests.map((row) => ({ authorAccountId: row.from_account_id }));
  const people = await fetchAuthorDirectory(refs);
  return requests.map((row, i) => ({ ...row, from: people[authorKey(refs[i]!)] }));
}

export const requestsQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['contact-requests', accountId],
    queryFn: () => fetchRequests(accountId),
  });

export const requestCountQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['contact-requests', accountId, 'count'],
    queryFn: async () => {
      const [messages, friends] = await Promise.all([
        messageRequests(accountId).limit(1),
        friendRequests(accountId).limit(1),
      ]);
      return unwrapCount(messages) + unwrapCount(friends);
    },
  });

/** Accepts a message request; returns the conversation that it opens. */
export async function answerRequest(
  accountId: string,
  { id, kind }: ContactRequest,
  accept: boolean,
): Promise<string | null> {
  let conversationId: string | null = null;
  if (kind === 'friend') {
    const answer = { p_friendship_id: id, p_accept: accept };
    unwrap(await supabase.rpc('respond_friend_request', answer));
  } else if (accept) {
    conversationId = unwrap(await supabase.rpc('accept_message_request', { p_request_id: id }));
  } else {
    // Asks for the row back: a refused change would look like a successful one.
    const declined = supabase.from('message_requests').update({ status: 'DECLINED' }).eq('id', id);
    unwrap(await declined.select('id').single());
  }
  queryClient.setQueryData(requestsQuery(accountId).queryKey, (shown) =>
    shown?.filter((row) => row.id !== id),
  );
  return conversationId;
}
