/*
 * Fetches the figures of one product from the database function `get_product_stats`.
 * `ProductStats` is a type only and checks nothing at run time, so it has to match that function's
 * answer.
 */
import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrapJson } from '#/core/errors';

interface ProductStats {
  viewCount: number;
  interestCount: number;
  reviewCount: number;
  reviewAvg: number;
}

export const productStatsQuery = (productId: string) =>
  queryOptions({
    queryKey: ['product', productId, 'stats'],
    queryFn: async () =>
      unwrapJson<ProductStats>(
        await supabase.rpc('get_product_stats', { p_product_id: productId }),
      ),
  });
