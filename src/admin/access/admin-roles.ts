/*
 * Reads and changes who holds which role in the admin console. The list is put together in two
 * rounds: first the assignments with the names of their roles, beside the roles that may manage
 * others, then the profiles of the accounts found. Both changes end by invalidating that list's
 * query, so that open screens read it anew, and they report a failure by throwing.
 */
import { queryOptions } from '@tanstack/react-query';
import { slicesOf } from '#/core/authors';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';
import { readAll } from '#/core/read-all';
import { readAsStaff } from '../roles';
import { countByRole, lastHolderOf, MANAGES_ROLES } from './role-holders';

export type AdminRoleAssignment = Awaited<ReturnType<typeof readAssignments>>['rows'][number];

async function readAssignments() {
  const [rows, managing] = await Promise.all([
    readAsStaff(
      readAll(() =>
        supabase
          .from('admin_role_assignments')
          .select('id, account_id, role_code, granted_at, expires_at, admin_roles(name)')
          .order('granted_at', { ascending: false })
          .order('id'),
      ),
    ),
    supabase.from('role_permissions').select('role_code').eq('permission_code', MANAGES_ROLES),
  ]);
  const slices = await Promise.all(
    slicesOf(rows.map(({ account_id }) => account_id)).map((ids) =>
      supabase.from('profiles').select('account_id, display_name, handle').in('account_id', ids),
    ),
  );
  const profiles = new Map(
    slices.flatMap(unwrap).map((profile) => [profile.account_id, profile] as const),
  );
  // One moment for both the last holder and the counts: a role that expires in between can't be
  // active for one and expired for the other.
  const now = Date.now();
  const assignments = rows.map(({ admin_roles, ...row }) => ({
    ...row,
    role: admin_roles?.name || row.role_code,
    profile: profiles.get(row.account_id),
  }));
  return {
    lastHolder: lastHolderOf(
      rows,
      unwrap(managing).map(({ role_code }) => role_code),
      now,
    ),
    counts: countByRole(assignments, now),
    rows: assignments,
  };
}

export const assignmentsQuery = queryOptions({
  queryKey: ['admin', 'roles', 'assignments'],
  queryFn: readAssignments,
});

export const rolesQuery = queryOptions({
  queryKey: ['admin', 'roles', 'all'],
  queryFn: () => readAsStaff(supabase.from('admin_roles').select('code, name').then(unwrap)),
});

export async function revokeRole(id: string): Promise<void> {
  // `select` makes the deletion answer with the rows it removed, which is how an empty result is
  // noticed below.
  const gone = unwrap(
    await supabase.from('admin_role_assignments').delete().eq('id', id).select('id'),
  );
  await queryClient.invalidateQueries(assignmentsQuery);
  // Without the right to it, or when somebody else was faster, nothing is deleted and nothing fails.
  const rows = queryClient.getQueryData(assignmentsQuery.queryKey)?.rows;
  // Still in the fresh list means that it wasn't allowed; gone from it means that somebody else
  // had revoked it, which counts as success.
  if (gone.length === 0 && rows?.some((row) => row.id === id)) throw new Error('permission denied');
}

export async function assignRole(accountId: string, roleCode: string): Promise<void> {
  // The database notes who gave it.
  unwrap(
    await supabase
      .from('admin_role_assignments')
      .insert({ account_id: accountId, role_code: roleCode }),
  );
  await queryClient.invalidateQueries(assignmentsQuery);
}
