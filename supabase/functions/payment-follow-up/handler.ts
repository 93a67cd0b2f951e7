import { z } from 'zod';
import { endpoint } from '../_shared/endpoint.ts';
import { unwrap } from '../_shared/errors.ts';

/**
 * Asks the aggregator about payments whose callback has not come. The database hands them out to the
 * scheduler alone.
 */
export const handler = endpoint(z.object({}), async (_, { caller, env: { aggregator } }) => {
  const unheard = unwrap(await caller.rpc('take_unheard_payments'));
  if (!aggregator) throw new Error('no aggregator is set up');
  const settle = async (id: string) => {
    const outcome = await aggregator.outcomeOf(id);
    if (!outcome) {
      const open = { open_at: new Date().toISOString() };
      unwrap(await caller.from('payments').update(open).eq('id', id));
      return;
    }
    const { status, amount } = outcome;
    const settled = { p_payment_id: id, p_status: status, p_amount: amount };
    unwrap(await caller.rpc('settle_payment', settled));
  };
  // One that fails comes up again, and keeps no other waiting.
  for (const asked of await Promise.allSettled(unheard.map(settle))) {
    if (asked.status === 'rejected') console.error(asked.reason);
  }
  return {};
});
