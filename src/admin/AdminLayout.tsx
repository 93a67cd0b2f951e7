import { useQuery } from '@tanstack/react-query';
import { useEffect, useRef } from 'react';
import { errorText } from '#/core/errors';
import { useSessionStore } from '#/core/session';
import { useFirstTexts } from '#/i18n/first-texts';
import { QueryError } from '#/ui/Loaded';
import { RouteNotFound } from '#/ui/RouteNotFound';
import { PlainStack } from '#/ui/stacks';
import { LoadingState } from '#/ui/states';
import { showToast } from '#/ui/toast';
import { consoleScreen } from './console-screen';
import { type ConsoleAccess, consoleAccessQuery, onRefusal, REFUSED } from './roles';

const AdminMfaGate = consoleScreen('AdminMfaGate');

const rightsOf = (access?: ConsoleAccess) =>
  typeof access === 'object' ? new Set(access.permissions).size : 0;

/** The admin console, which does not exist for anybody without a role in it. */
export function AdminLayout() {
  const { t } = useFirstTexts('common');
  const session = useSessionStore((state) => state.session);
  const accountId = session?.user.id;
  const access = useQuery({ ...consoleAccessQuery(accountId ?? ''), enabled: !!accountId });
  const { refetch } = access;
  // A new token may have other rights, and a role may have expired.
  useEffect(() => {
    if (session) void refetch();
  }, [session, refetch]);
  const rights = useRef(0);
  useEffect(() => {
    rights.current = rightsOf(access.data);
  }, [access.data]);
  useEffect(() => {
    if (!accountId) return;
    return onRefusal(async (wasDone) => {
      const before = rights.current;
      const { data } = await refetch({ cancelRefetch: false });
      // The form goes with the right to it, and its error too: it would look done.
      if (wasDone && rightsOf(data) < before) showToast(errorText(REFUSED), 'danger');
    });
  }, [accountId, refetch]);
  // Who is sent out of the open console reads why.
  const inside = useRef<string>(undefined);
  useEffect(() => {
    if (typeof access.data === 'object') inside.current = accountId;
    if (access.data !== 'none' || inside.current !== accountId) return;
    inside.current = undefined;
    showToast(errorText(REFUSED), 'danger');
  }, [access.data, accountId]);

  if (!accountId || access.data === 'none') return <RouteNotFound />;
  if (typeof access.data === 'object') return <PlainStack />;
  if (access.data) return <AdminMfaGate onVerified={() => refetch({ throwOnError: true })} />;
  if (access.isError) return <QueryError query={access} />;
  return <LoadingState label={t('checking')} />;
}
