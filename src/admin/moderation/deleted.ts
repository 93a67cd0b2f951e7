import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { readAll } from '#/core/read-all';

const KEY = ['admin', 'deleted'];

export const deletedAccountsQuery = queryOptions({
  queryKey: [...KEY, 'accounts'],
  queryFn: () => readAll(() => supabase.rpc('admin_get_deleted_accounts')),
});

export const deletedPagesQuery = queryOptions({
  queryKey: [...KEY, 'pages'],
  queryFn: () => readAll(() => supabase.rpc('admin_get_deleted_pages')),
});
