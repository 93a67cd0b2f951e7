import { z } from 'zod';
import { endpoint } from '../_shared/endpoint.ts';
import type { Handler } from '../_shared/env.ts';
import { Refusal, unwrap } from '../_shared/errors.ts';
import { isSigned, SIGNATURE_HEADER } from '../_shared/signature.ts';

const OUTCOME = z.object({
  reference: z.uuid(),
  status: z.enum(['SUCCEEDED', 'FAILED', 'CANCELLED']),
  amount: z.int(),
});

const settle = endpoint(OUTCOME, async ({ reference, status, amount }, { service }) => {
  const settled = unwrap(
    await service.rpc('settle_payment', {
      p_payment_id: reference,
      p_status: status,
      p_amount: amount,
    }),
  );
  if (settled === 'UNKNOWN') throw new Refusal('unknown payment', 404);
  return { status: settled };
});

/** The aggregator tells what became of a payment. It has no login here: its signature speaks for it. */
export const handler: Handler = async (request, env) => {
  const body = await request.text();
  const secret = env.aggregator?.callbackSecret;
  if (!secret || !(await isSigned(body, request.headers.get(SIGNATURE_HEADER), secret))) {
    return new Response(null, { status: 401 });
  }
  return settle(new Request(request.url, { method: 'POST', body }), env);
};
