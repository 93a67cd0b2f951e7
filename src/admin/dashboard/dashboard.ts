import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';

/** What is counted live, in one question. */
export const dashboardCountsQuery = queryOptions({
  queryKey: ['admin', 'dashboard'],
  queryFn: async () => unwrap(await supabase.rpc('get_admin_dashboard_counts').single()),
});
