import { useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';
import { useSessionStore } from '#/core/session';
import { QueryError } from '#/ui/Loaded';
import { RouteNotFound } from '#/ui/RouteNotFound';
import { PlainStack } from '#/ui/stacks';
import { LoadingState } from '#/ui/states';
import { consoleScreen } from './console-screen';
import { consoleAccessQuery } from './roles';

const AdminMfaGate = consoleScreen('AdminMfaGate');

/** The admin console, which does not exist for anybody without a role in it. */
export function AdminLayout() {
  const session = useSessionStore((state) => state.session);
  const accountId = session?.user.id;
  const access = useQuery({ ...consoleAccessQuery(accountId ?? ''), enabled: !!accountId });
  const { refetch } = access;
  // A new token may have other rights, and a role may have expired.
  useEffect(() => {
    if (session) void refetch();
  }, [session, refetch]);

  if (!accountId || access.data === 'none') return <RouteNotFound />;
  if (typeof access.data === 'object') return <PlainStack />;
  if (access.data) return <AdminMfaGate onVerified={() => refetch({ throwOnError: true })} />;
  if (access.isError) return <QueryError query={access} />;
  return <LoadingState />;
}
