import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';

const KEY = ['admin', 'deleted'];

export const deletedAccountsQuery = queryOptions({
  queryKey: [...KEY, 'accounts'],
  queryFn: async () => unwrap(await supabase.rpc('admin_get_deleted_accounts')),
});

export const deletedPagesQuery = queryOptions({
  queryKey: [...KEY, 'pages'],
  queryFn: async () => unwrap(await supabase.rpc('admin_get_deleted_pages')),
});
