import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';

export type ManagedPage = Awaited<ReturnType<typeof fetchManagedPages>>[number];

async function fetchManagedPages(accountId: string) {
  const rows = unwrap(
    await supabase
      .from('page_members')
      .select(
        'role, pages(id, name, handle, category, avatar_url, verification_status, subscription_tier)',
      )
      .eq('account_id', accountId)
      .not('accepted_at', 'is', null)
      .order('accepted_at')
      .order('page_id'),
  );
  // None when the Page is gone.
  return rows.flatMap(({ role, pages: page }) => (page ? { ...page, role } : []));
}

/** The Pages of which a person is an accepted member, the longest-standing first. */
export const managedPagesQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['managed-pages', accountId],
    queryFn: () => fetchManagedPages(accountId),
  });

export async function fetchHiddenPageIds(pageIds: string[]): Promise<string[]> {
  const rows = unwrap(await supabase.rpc('get_pages_quota_status', { p_page_ids: pageIds }));
  return rows.filter(({ visible }) => !visible).map(({ page_id }) => page_id);
}

/** Which of these Pages are hidden, because their owner has more than the plan allows. */
export const hiddenPagesQuery = (pageIds: string[]) =>
  queryOptions({
    queryKey: ['hidden-pages', pageIds],
    queryFn: () => (pageIds.length > 0 ? fetchHiddenPageIds(pageIds) : []),
  });

/** How many Pages a person may manage, now and with the paid plan. */
export const pageLimitsQuery = (accountId: string | undefined) =>
  queryOptions({
    queryKey: ['page-limits', accountId],
    queryFn: async () => unwrap(await supabase.rpc('get_page_creation_quota').single()),
    enabled: Boolean(accountId),
  });
