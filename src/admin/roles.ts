import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';

/** `second-factor`: has a role, which counts only once this session has passed the second factor. */
type ConsoleAccess = 'none' | 'second-factor' | 'open';

async function fetchConsoleAccess(accountId: string): Promise<ConsoleAccess> {
  const held = unwrap(
    await supabase
      .from('admin_role_assignments')
      .select('id')
      .eq('account_id', accountId)
      .or(`expires_at.is.null,expires_at.gt.${new Date().toISOString()}`)
      .limit(1),
  );
  if (held.length === 0) return 'none';
  // Only who has the rights of staff right now can read the list of roles.
  const roles = unwrap(await supabase.from('admin_roles').select('code').limit(1));
  return roles.length > 0 ? 'open' : 'second-factor';
}

/** Whether the console is open to an account. Each visit asks anew. */
export const consoleAccessQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['admin', 'access', accountId],
    queryFn: () => fetchConsoleAccess(accountId),
    gcTime: 0,
  });
