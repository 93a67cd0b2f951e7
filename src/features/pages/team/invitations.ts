import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';
import { refreshPage } from '../page';

export type Invitation = Awaited<ReturnType<typeof fetchInvitations>>[number];

async function fetchInvitations(accountId: string) {
  const rows = unwrap(
    await supabase
      .from('page_members')
      .select('page_id, role, pages(name, avatar_url)')
      .eq('account_id', accountId)
      .is('accepted_at', null)
      .order('invited_at', { ascending: false })
      .order('page_id'),
  );
  // A Page that is gone invites nobody.
  return rows.flatMap(({ pages: page, ...row }) => (page ? { ...row, ...page } : []));
}

/** The Pages that a person was invited to work in, and has not answered. */
export const invitationsQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['page-invitations', accountId],
    queryFn: () => fetchInvitations(accountId),
  });

export async function answerInvitation(accountId: string, pageId: string, accept: boolean) {
  const procedure = accept ? 'accept_page_invitation' : 'decline_page_invitation';
  unwrap(await supabase.rpc(procedure, { p_page_id: pageId }));
  queryClient.setQueryData(invitationsQuery(accountId).queryKey, (rows) =>
    rows?.filter(({ page_id }) => page_id !== pageId),
  );
  if (accept) refreshPage(pageId);
}
