import { queryOptions, useQuery } from '@tanstack/react-query';
import { isActingAsPage, useIdentityStore } from '#/core/actor';
import { supabase } from '#/core/client';
import type { Row } from '#/core/database.gen';
import { unwrap } from '#/core/errors';
import { useAccountId } from '#/core/session';

export type PageMemberRole = Row<'page_members'>['role'];

/** Whether a member may change what the Page sells, and sees its orders. */
export const isCatalogTeam = (role: PageMemberRole | undefined) =>
  role === 'OWNER' || role === 'ADMIN' || role === 'EDITOR';

/** The account's accepted membership of a Page, with what tells which Page it is; null for none. */
export const pageMembershipQuery = (accountId: string, pageId: string) =>
  queryOptions({
    queryKey: ['page-membership', accountId, pageId],
    queryFn: async () =>
      unwrap(
        await supabase
          .from('page_members')
          .select('role, pages(name, avatar_url)')
          .eq('account_id', accountId)
          .eq('page_id', pageId)
          .not('accepted_at', 'is', null)
          .maybeSingle(),
      ),
  });

export type PageManageAccess =
  | { status: 'loading' }
  | { status: 'failed'; error: unknown; retry: () => void }
  | { status: 'denied' }
  /** A member who acts as somebody else at the moment. */
  | { status: 'switch'; pageId: string; pageName: string; pageAvatarUrl: string | null }
  | { status: 'granted'; role: PageMemberRole };

/** Whether the signed-in person manages this Page, and acts as it now. */
export function usePageManageAccess(pageId: string | undefined): PageManageAccess {
  const accountId = useAccountId();
  const { active, hydrated } = useIdentityStore();
  const { data, error, refetch } = useQuery({
    ...pageMembershipQuery(accountId ?? '', pageId ?? ''),
    enabled: Boolean(accountId && pageId),
  });
  if (data === undefined && error) return { status: 'failed', error, retry: refetch };
  if (!pageId || data === undefined || !hydrated) return { status: 'loading' };
  if (!data) return { status: 'denied' };
  if (isActingAsPage(active, pageId)) return { status: 'granted', role: data.role };
  const { name = '', avatar_url = null } = data.pages ?? {};
  return { status: 'switch', pageId, pageName: name, pageAvatarUrl: avatar_url };
}
