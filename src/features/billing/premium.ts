import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import type { Subject } from './subject';

/** Whether somebody has a paid plan that counts at the moment. */
export const premiumQuery = ({ accountId, pageId }: Subject) =>
  queryOptions({
    queryKey: ['premium', pageId ?? accountId],
    queryFn: async () =>
      unwrap(
        pageId
          ? await supabase.rpc('is_page_premium', { p_page_id: pageId })
          : await supabase.rpc('is_profile_premium', { p_account_id: accountId }),
      ) === true,
  });
