import { queryOptions } from '@tanstack/react-query';
import i18next from 'i18next';
import { fetchAuthorDirectory } from '#/core/authors';
import { supabase } from '#/core/client';
import { FormError, unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';

export type TeamMember = Awaited<ReturnType<typeof fetchTeam>>[number];

async function fetchTeam(pageId: string) {
  const rows = unwrap(
    await supabase
      .from('page_members')
      .select('account_id, role, accepted_at')
      .eq('page_id', pageId)
      .order('invited_at')
      .order('account_id'),
  );
  const people = await fetchAuthorDirectory(
    rows.map(({ account_id }) => ({ authorAccountId: account_id })),
  );
  return rows
    .map((row) => ({ ...row, person: people[`account:${row.account_id}`] }))
    .sort((one, other) => Number(other.role === 'OWNER') - Number(one.role === 'OWNER'));
}

/** Who works in a Page, and who was invited to: its owner first, then by how long. */
export const teamQuery = (pageId: string) =>
  queryOptions({ queryKey: ['page-team', pageId], queryFn: () => fetchTeam(pageId) });

const refreshTeam = (pageId: string) =>
  queryClient.invalidateQueries({ queryKey: ['page-team', pageId] });

const rowOf = (pageId: string, accountId: string) => ({ page_id: pageId, account_id: accountId });

export async function removeFromTeam(pageId: string, accountId: string) {
  try {
    unwrap(await supabase.from('page_members').delete().match(rowOf(pageId, accountId)));
  } finally {
    await refreshTeam(pageId);
  }
}

/** Takes an invitation back, unless it was accepted meanwhile: then the person stays. */
export async function cancelInvitation(pageId: string, accountId: string) {
  const invited = rowOf(pageId, accountId);
  try {
    unwrap(await supabase.from('page_members').delete().match(invited).is('accepted_at', null));
    const left = unwrap(await supabase.from('page_members').select('accepted_at').match(invited));
    if (left.length > 0) throw new FormError(i18next.t('pages:manage.inviteAlreadyAccepted'));
  } finally {
    await refreshTeam(pageId);
  }
}

/** The profiles whose name or handle contains a text. */
export const profileSearchQuery = (text: string) =>
  queryOptions({
    queryKey: ['profile-search', text],
    queryFn: async () => {
      const rows = unwrap(
        await supabase.rpc('search_profiles_by_name_or_handle', { p_query: text, p_limit: 20 }),
      );
      const people = await fetchAuthorDirectory(
        rows.map(({ account_id }) => ({ authorAccountId: account_id })),
      );
      return rows.map((row) => ({
        ...row,
        avatar_url: people[`account:${row.account_id}`]?.avatarUrl ?? null,
      }));
    },
    enabled: text.length >= 2,
  });

export type FoundProfile = Awaited<
  ReturnType<NonNullable<ReturnType<typeof profileSearchQuery>['queryFn']>>
>[number];

export const INVITED_ROLES = ['ADMIN', 'MODERATOR'] as const;
export type InvitedRole = (typeof INVITED_ROLES)[number];

export async function inviteToTeam(pageId: string, accountId: string, role: InvitedRole) {
  const reply = await supabase.rpc('invite_page_member', {
    p_page_id: pageId,
    p_account_id: accountId,
    p_role: role,
  });
  if (reply.error) {
    // Invited already, perhaps by an earlier try whose answer was lost.
    const invited = { ...rowOf(pageId, accountId), role };
    const rows = supabase.from('page_members').select('id').match(invited).is('accepted_at', null);
    const isInvited = /ERR-PAGES-043/.test(reply.error.message) && unwrap(await rows).length > 0;
    if (!isInvited) unwrap(reply);
  }
  await refreshTeam(pageId);
}
