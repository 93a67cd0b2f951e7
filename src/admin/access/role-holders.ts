/** The permission to manage the roles themselves. */
export const MANAGES_ROLES = 'PERM-299';

interface Assignment {
  id: string;
  role_code: string;
  expires_at: string | null;
}

const isRowActive = ({ expires_at }: Pick<Assignment, 'expires_at'>, now: number) =>
  expires_at === null || Date.parse(expires_at) > now;

/** The assignment that can't go: without it nobody could manage the roles any more. */
export function lastHolderOf(
  assignments: Assignment[],
  managingRoles: string[],
  now: number,
): string | undefined {
  const holders = assignments.filter(
    (row) => managingRoles.includes(row.role_code) && isRowActive(row, now),
  );
  return holders.length === 1 ? holders[0]!.id : undefined;
}

/** How many hold each role now, in the order in which the roles are listed. */
export function countByRole(
  assignments: (Pick<Assignment, 'expires_at'> & { role: string })[],
  now: number,
): [role: string, holders: number][] {
  const counts = new Map<string, number>();
  for (const { role } of assignments.filter((row) => isRowActive(row, now))) {
    counts.set(role, (counts.get(role) ?? 0) + 1);
  }
  return [...counts];
}
