import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';

async function hasLiveRole(accountId: string): Promise<boolean> {
  const roles = unwrap(
    await supabase
      .from('admin_role_assignments')
      .select('id')
      .eq('account_id', accountId)
      .or(`expires_at.is.null,expires_at.gt.${new Date().toISOString()}`)
      .limit(1),
  );
  return roles.length > 0;
}

/** Whether an account has a role in the admin console that has not expired. */
export const hasLiveRoleQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['admin', 'has-live-role', accountId],
    queryFn: () => hasLiveRole(accountId),
  });
