import { z } from 'zod';
import { endpoint } from '../_shared/endpoint.ts';
import { Refusal, unwrap } from '../_shared/errors.ts';

const UNAVAILABLE = 'ERR-PAY-001: tarifs des opérateurs indisponibles';

/** Takes over the aggregator's operators and fees: daily, and when staff ask for it. */
export const handler = endpoint(z.object({}), async (_, { caller, service, env }) => {
  // Staff alone, and the scheduler's service key, see the state of the last run.
  const seen = unwrap(await caller.from('payment_rate_sync_state').select('id'));
  if (seen.length === 0) throw new Refusal('permission denied', 403);
  // No failure to remember: the scheduler asks again in a minute.
  if (!env.aggregator) throw new Refusal(UNAVAILABLE, 503);
  try {
    const rates = await env.aggregator.listOperators();
    // Nobody could pay any more: rather a fault of theirs than the end of all operators.
    if (rates.length === 0) throw new Error('the aggregator names no operator');
    unwrap(await service.rpc('save_payment_rates', { p_rates: rates }));
  } catch (error) {
    const { message } = error as Error;
    unwrap(await service.rpc('save_payment_rates', { p_rates: null, p_error: message }));
    throw new Refusal(UNAVAILABLE, 502);
  }
  return {};
});
