import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';

/** Since when the account's deletion is pending; null when it is not. */
async function readRequestedAt(accountId: string) {
  const account = supabase.from('accounts').select('deletion_requested_at').eq('id', accountId);
  return unwrap(await account.single()).deletion_requested_at;
}

export const pendingDeletionQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['account-deletion', accountId, 'pending'],
    queryFn: () => readRequestedAt(accountId),
  });

async function readDeletion(accountId: string) {
  const [requestedAt, profile, pages] = await Promise.all([
    readRequestedAt(accountId),
    supabase.from('profiles').select('handle').eq('account_id', accountId).single(),
    supabase
      .from('page_members')
      .select('page:pages!inner(id, name)')
      .eq('account_id', accountId)
      .eq('role', 'OWNER'),
  ]);
  return {
    requestedAt,
    handle: unwrap(profile).handle,
    pages: unwrap(pages).map(({ page }) => page),
  };
}

/** What goes with the account, and since when its deletion is pending. */
export const deletionQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['account-deletion', accountId],
    queryFn: () => readDeletion(accountId),
  });

const reload = () => queryClient.invalidateQueries({ queryKey: ['account-deletion'] });

export async function requestDeletion() {
  unwrap(await supabase.rpc('request_account_deletion'));
  await reload();
}

export async function cancelDeletion() {
  unwrap(await supabase.rpc('cancel_account_deletion'));
  await reload();
}
