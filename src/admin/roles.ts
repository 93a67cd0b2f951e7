import { queryOptions, useQuery } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { isRefused, unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';
import { useAccountId, useSessionStore } from '#/core/session';

/** What the roles allow, by its code in the database. */
export type Permission =
  | 'PERM-299'
  | 'PERM-PEOPLE'
  | 'PERM-MODERATION'
  | 'PERM-APPEALS'
  | 'PERM-IDENTITY'
  | 'PERM-INGREDIENTS'
  | 'PERM-SUPPORT'
  | 'PERM-PRICING'
  | 'PERM-BROADCASTS'
  | 'PERM-PLATFORM'
  | 'PERM-AI';

/**
 * What somebody may do in the console. `second-factor`: has a role, which counts only once this session has
 * passed the second factor.
 */
export type ConsoleAccess = 'none' | 'second-factor' | { permissions: string[] };

/** The codes of the roles that an account has now. */
export async function fetchRoles(accountId: string): Promise<string[]> {
  const held = unwrap(
    await supabase
      .from('admin_role_assignments')
      .select('role_code')
      .eq('account_id', accountId)
      .or('expires_at.is.null,expires_at.gt.now'),
  );
  return held.map(({ role_code }) => role_code);
}

async function fetchConsoleAccess(accountId: string): Promise<ConsoleAccess> {
  const held = await fetchRoles(accountId);
  if (held.length === 0) return 'none';
  // Only who has the rights of staff right now can read the list of roles.
  const roles = unwrap(
    await supabase.from('admin_roles').select('role_permissions(permission_code)').in('code', held),
  );
  if (roles.length === 0) return 'second-factor';
  const permissions = roles.flatMap(({ role_permissions }) => role_permissions);
  return { permissions: permissions.map(({ permission_code }) => permission_code) };
}

/** Whether the console is open to an account. Each visit asks anew. */
export const consoleAccessQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['admin', 'access', accountId],
    queryFn: () => fetchConsoleAccess(accountId),
    gcTime: 0,
  });

/** What staff read where they lack the right. */
export const REFUSED = new Error('permission denied');

/** Calls `ask` when a colleague may have taken a role: when a read is refused, or something that was done failed. */
export function onRefusal(ask: (wasDone: boolean) => unknown): () => void {
  const stopReads = queryClient.getQueryCache().subscribe((event) => {
    if (event.type !== 'updated' || event.action.type !== 'error') return;
    const [area, part] = event.query.queryKey;
    const isOwn = area === 'admin' && part === 'access';
    if (!isOwn && isRefused(event.action.error.message)) ask(false);
  });
  const stopWrites = queryClient.getMutationCache().subscribe((event) => {
    if (event.type === 'updated' && event.action.type === 'error') ask(true);
  });
  return () => {
    stopReads();
    stopWrites();
  };
}

/** What the person's roles allow. The database checks it anyway: this is for what to offer. */
export function useStaffRights(): (permission: Permission) => boolean {
  const accountId = useAccountId();
  const { data } = useQuery({
    ...consoleAccessQuery(accountId ?? ''),
    enabled: !!accountId,
    refetchOnMount: false,
  });
  return (permission) => typeof data === 'object' && data.permissions.includes(permission);
}

/**
 * What staff read straight from a table. Its rules hide all rows from who has lost the right to them, and that is
 * no empty list: it fails then, and the console learns what is still allowed.
 */
export async function readAsStaff<Found>(
  reading: PromiseLike<Found>,
  /** None for what all staff may read. */
  permission?: Permission,
): Promise<Found> {
  const found = await reading;
  if (Array.isArray(found) ? found.length > 0 : found !== null) return found;
  const accountId = useSessionStore.getState().session?.user.id ?? '';
  const access = await queryClient.fetchQuery({ ...consoleAccessQuery(accountId), staleTime: 0 });
  const isAllowed =
    typeof access === 'object' && (!permission || access.permissions.includes(permission));
  if (!isAllowed) throw REFUSED;
  return found;
}

export const useMayStaff = (permission: Permission) => useStaffRights()(permission);
