import { z } from 'zod';
import { endpoint } from '../_shared/endpoint.ts';
import type { Handler } from '../_shared/env.ts';
import { Refusal, unwrap } from '../_shared/errors.ts';
import type { PayinNews } from '../_shared/payments/aggregator.ts';

const settle = endpoint(z.custom<PayinNews>(), async ({ reference, status, amount }, call) => {
  const payment = { p_payment_id: reference, p_status: status, p_amount: amount };
  const settled = unwrap(await call.service.rpc('settle_payment', payment));
  if (settled === 'UNKNOWN') throw new Refusal('unknown payment', 404);
  return { status: settled };
});

/** The aggregator tells what became of a payment. It has no login here: its adapter knows its callbacks. */
export const handler: Handler = async (request, env) => {
  const news = await env.aggregator?.readCallback(request);
  if (!news) return new Response(null, { status: 401 });
  // Said with success, or it would be sent again for ever.
  if (news === 'no news') return Response.json({ ok: true });
  return settle(new Request(request.url, { method: 'POST', body: JSON.stringify(news) }), env);
};
