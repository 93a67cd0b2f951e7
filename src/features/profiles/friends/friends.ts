/*
 * Reads friends, the standing between two accounts and the number of open requests, and changes
 * friendships through database functions. A friendship is one row with two account columns, so a
 * reader either sorts the two ids to find the pair or looks for an account in both columns. Each
 * change awaits its remote call before it refreshes the cached queries, so that they read the new
 * state.
 */
import { infiniteQueryOptions, queryOptions } from '@tanstack/react-query';
import { authorKey, fetchAuthorDirectory } from '#/core/authors';
import { supabase } from '#/core/client';
import { unwrap, unwrapCount, unwrapJson } from '#/core/errors';
import { queryClient } from '#/core/query';

interface FriendsPage {
  accountIds: string[];
  /** The person shows their friends to friends only. */
  restricted: boolean;
  hasMore: boolean;
  totalCount: number;
}

export async function fetchFriends(accountId: string, limit: number, offset: number) {
  return unwrapJson<FriendsPage>(
    await supabase.rpc('get_account_friends', {
      p_account_id: accountId,
      p_limit: limit,
      p_offset: offset,
    }),
  );
}

const PAGE_SIZE = 10;

/** The friends of a person, a page at a time, with who they are. */
export const friendsQuery = (accountId: string) =>
  infiniteQueryOptions({
    queryKey: ['friends', accountId],
    initialPageParam: 0,
    queryFn: async ({ pageParam }) => {
      // The names are looked up by the ids of this page, so the two reads have to run one after
      // the other.
      const page = await fetchFriends(accountId, PAGE_SIZE, pageParam);
      const refs = page.accountIds.map((authorAccountId) => ({ authorAccountId }));
      const authors = await fetchAuthorDirectory(refs);
      return { ...page, friends: refs.map((ref) => ({ ref, author: authors[authorKey(ref)] })) };
    },
    // The next offset is the number of ids loaded so far: after two pages of 10 it is 20.
    // Undefined tells the infinite query that nothing follows.
    getNextPageParam: (last, pages) =>
      last.hasMore ? pages.flatMap(({ accountIds }) => accountIds).length : undefined,
  });

type FriendshipState = 'NONE' | 'PENDING_SENT' | 'PENDING_RECEIVED' | 'ACCEPTED';

/** How one person stands with another. */
export const friendshipQuery = (accountId: string, otherId: string) =>
  queryOptions({
    queryKey: ['friendship', accountId, otherId],
    queryFn: async (): Promise<{ id: string | null; state: FriendshipState }> => {
      // The lookup expects the smaller id in column a. For 'c9' asking about 'b2', a is 'b2' and b
      // is 'c9', the same as when 'b2' asks; unsorted, one of the two would miss the row.
      const [a, b] = [accountId, otherId].sort();
      const row = unwrap(
        await supabase
          .from('friendships')
          .select('id, status, requested_by')
          .match({ account_a_id: a, account_b_id: b })
          .maybeSingle(),
      );
      if (row?.status === 'ACCEPTED') return { id: row.id, state: 'ACCEPTED' };
      // No row and a row of another status both count as NONE, but the id of an existing row is
      // kept.
      if (row?.status !== 'PENDING') return { id: row?.id ?? null, state: 'NONE' };
      // The answer is seen from accountId, so swapping the two ids turns a sent request into a
      // received one. That is why the query key keeps them unsorted.
      const isMine = row.requested_by === accountId;
      return { id: row.id, state: isMine ? 'PENDING_SENT' : 'PENDING_RECEIVED' };
    },
  });

/** How many friend requests wait for an answer. */
export const openRequestsQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['friend-requests', accountId],
    queryFn: async () => {
      // A function, because filters change the builder they are called on, and each count adds a
      // different last one. With head set, the count comes without rows.
      const pending = () =>
        supabase
          .from('friendships')
          .select('id', { count: 'exact', head: true })
          .eq('status', 'PENDING')
          .or(`account_a_id.eq.${accountId},account_b_id.eq.${accountId}`);
      const [sent, received] = await Promise.all([
        pending().eq('requested_by', accountId),
        pending().neq('requested_by', accountId),
      ]);
      return { sent: unwrapCount(sent), received: unwrapCount(received) };
    },
  });

export async function sendFriendRequest(accountId: string) {
  unwrap(await supabase.rpc('send_friend_request', { p_target_account_id: accountId }));
  await refreshFriends();
}

export async function answerFriendRequest(friendshipId: string, accept: boolean) {
  unwrap(
    await supabase.rpc('respond_friend_request', {
      p_friendship_id: friendshipId,
      p_accept: accept,
    }),
  );
  await refreshFriends();
}

export async function removeFriend(accountId: string) {
  unwrap(await supabase.rpc('remove_friendship', { p_other_account_id: accountId }));
  await refreshFriends();
}

/** Waits only for the friendship, which the pressed button shows. */
export function refreshFriends() {
  // Keys match by prefix, so 'friends' reaches the cached lists of all accounts.
  for (const key of ['friends', 'friend-requests', 'profile']) {
    void queryClient.invalidateQueries({ queryKey: [key] });
  }
  return queryClient.invalidateQueries({ queryKey: ['friendship'] });
}
