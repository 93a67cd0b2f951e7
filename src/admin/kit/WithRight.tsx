import { useQuery } from '@tanstack/react-query';
import type { ComponentProps, ReactNode } from 'react';
import { useAccountId } from '#/core/session';
import { QueryError } from '#/ui/Loaded';
import { Screen } from '#/ui/Screen';
import { consoleAccessQuery, type Permission, REFUSED, useStaffRights } from '../roles';

/** What only some of the staff may see. The others read that they may not, as from a refused read. */
export function WithRight({
  permission,
  children,
}: {
  /** None for what all staff may see. */
  permission?: Permission;
  children: ReactNode;
}) {
  const accountId = useAccountId();
  // Asked anew with each screen: a colleague may have taken the right, or given it.
  const access = useQuery({ ...consoleAccessQuery(accountId ?? ''), enabled: !!accountId });
  const may = useStaffRights();
  if (!permission || may(permission)) return children;
  return <QueryError query={{ ...access, error: REFUSED }} />;
}

/** A screen below those of the navigation, which has no sidebar. */
export function DetailScreen({
  permission,
  children,
  ...frame
}: ComponentProps<typeof Screen> & { permission: Permission }) {
  return (
    <Screen {...frame}>
      <WithRight permission={permission}>{children}</WithRight>
    </Screen>
  );
}
