import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';

/** Plans that were asked of staff, and money that came in and bought nothing: they give it back. */
export const paymentsToCheckQuery = queryOptions({
  queryKey: ['admin', 'payments-to-check'],
  queryFn: async () => unwrap(await supabase.rpc('admin_list_payments_to_check')),
});

export type PaymentToCheck = Awaited<
  ReturnType<NonNullable<typeof paymentsToCheckQuery.queryFn>>
>[number];
