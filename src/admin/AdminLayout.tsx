import { useQuery } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { useSessionStore } from '#/core/session';
import { RouteNotFound } from '#/ui/RouteNotFound';
import { PlainStack } from '#/ui/stacks';
import { ErrorState, LoadingState } from '#/ui/states';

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

/** The admin console, which does not exist for anybody without a role in it. */
export function AdminLayout() {
  const accountId = useSessionStore((state) => state.session?.user.id);
  const role = useQuery({
    queryKey: ['admin', 'has-live-role', accountId],
    queryFn: () => hasLiveRole(accountId!),
    enabled: !!accountId,
  });
  if (role.data) return <PlainStack />;
  if (role.data === false || !accountId) return <RouteNotFound />;
  if (role.isError) return <ErrorState error={role.error} onRetry={role.refetch} />;
  return <LoadingState />;
}
