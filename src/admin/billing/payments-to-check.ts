import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';

/** Plans that were asked of staff, and money that came in and bought nothing: they give it back. */
export const paymentsToCheckQuery = queryOptions({
  queryKey: ['admin', 'payments-to-check'],
  queryFn: async () => unwrap(await supabase.rpc('admin_list_payments_to_check')),
});

/** Gives the plan that was asked for, for its month. */
export async function giveAskedPlan(paymentId: string): Promise<void> {
  unwrap(await supabase.rpc('admin_give_asked_plan', { p_payment_id: paymentId }));
}

/** Notes that the money was given back. */
export async function settleRefund(paymentId: string): Promise<void> {
  unwrap(await supabase.rpc('admin_settle_refund', { p_payment_id: paymentId }));
}

export type PaymentToCheck = Awaited<
  ReturnType<NonNullable<typeof paymentsToCheckQuery.queryFn>>
>[number];
