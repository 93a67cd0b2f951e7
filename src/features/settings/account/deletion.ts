import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';

async function readDeletion(accountId: string) {
  const [account, profile, pages] = await Promise.all([
    supabase.from('accounts').select('status, deletion_requested_at').eq('id', accountId).single(),
    supabase.from('profiles').select('handle').eq('account_id', accountId).single(),
    supabase
      .from('pages')
      .select('id, name')
      .eq('owner_account_id', accountId)
      .is('deleted_at', null),
  ]);
  const { status, deletion_requested_at } = unwrap(account);
  return {
    requestedAt: status === 'DELETION_REQUESTED' ? deletion_requested_at : null,
    handle: unwrap(profile).handle,
    pages: unwrap(pages),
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
