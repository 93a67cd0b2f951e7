import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { isId } from '#/core/ids';

/** A message of the platform's team; null when it is gone or was not sent to this person. */
export const broadcastQuery = (id: string) =>
  queryOptions({
    queryKey: ['broadcast', id],
    queryFn: async () => {
      if (!isId(id)) return null;
      const rows = unwrap(await supabase.rpc('get_admin_broadcast', { p_broadcast_id: id }));
      return rows[0] ?? null;
    },
  });
