import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';
import { readAll } from '#/core/read-all';

/** Money that came in and bought nothing, which staff give back, and then the plans that were asked of them. */
export const paymentsToCheckQuery = queryOptions({
  queryKey: ['admin', 'payments-to-check'],
  queryFn: () => readAll(() => supabase.rpc('admin_list_payments_to_check')),
});

/** Whether a colleague has seen to it since the list was read, or an earlier try whose answer got lost. */
export const isSettledMeanwhile = (error: unknown) => /ERR-PAY-023/.test(String(error));

export const forgetPayment = (id: string) =>
  queryClient.setQueryData(paymentsToCheckQuery.queryKey, (listed) =>
    listed?.filter(({ payment_id }) => payment_id !== id),
  );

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
