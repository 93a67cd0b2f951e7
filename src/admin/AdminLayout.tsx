import { useQuery } from '@tanstack/react-query';
import { useAccountId } from '#/core/session';
import { QueryError } from '#/ui/Loaded';
import { RouteNotFound } from '#/ui/RouteNotFound';
import { PlainStack } from '#/ui/stacks';
import { LoadingState } from '#/ui/states';
import { hasLiveRoleQuery } from './roles';

/** The admin console, which does not exist for anybody without a role in it. */
export function AdminLayout() {
  const accountId = useAccountId();
  const role = useQuery({ ...hasLiveRoleQuery(accountId ?? ''), enabled: !!accountId });
  if (role.data) return <PlainStack />;
  if (role.data === false || !accountId) return <RouteNotFound />;
  if (role.isError) return <QueryError query={role} />;
  return <LoadingState />;
}
