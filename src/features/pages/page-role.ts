import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import type { Row } from '#/core/database.gen';
import { unwrap } from '#/core/errors';

export type PageRole = Row<'page_members'>['role'];

/** Who may change what a Page sells, and sees its orders. */
export const isCatalogTeam = (role: PageRole | null | undefined) =>
  role === 'OWNER' || role === 'ADMIN' || role === 'EDITOR';

/** What an account is in a Page's team; null when it is not of it, or has not accepted yet. */
export const pageRoleQuery = (pageId: string, accountId: string) =>
  queryOptions({
    queryKey: ['page-role', accountId, pageId],
    queryFn: async () => {
      const member = unwrap(
        await supabase
          .from('page_members')
          .select('role')
          .eq('account_id', accountId)
          .eq('page_id', pageId)
          .not('accepted_at', 'is', null)
          .maybeSingle(),
      );
      return member?.role ?? null;
    },
  });
