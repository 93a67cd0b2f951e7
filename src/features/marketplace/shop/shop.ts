import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';

/** What reviews of a shop itself come to. */
export const shopRatingQuery = (pageId: string) =>
  queryOptions({
    queryKey: ['reviews', 'rating', pageId],
    queryFn: async () =>
      unwrap(await supabase.rpc('get_shop_rating', { p_page_id: pageId }).single()),
  });
