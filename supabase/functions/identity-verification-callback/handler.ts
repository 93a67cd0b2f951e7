import { z } from 'zod';
import { endpoint } from '../_shared/endpoint.ts';
import type { Handler } from '../_shared/env.ts';
import { Refusal, unwrap } from '../_shared/errors.ts';
import { isSigned, SIGNATURE_HEADER } from '../_shared/signature.ts';

const NEWS = z.object({
  session_id: z.string(),
  status: z.string(),
  decision: z.record(z.string(), z.unknown()).nullish(),
});

const FINISHED = ['Approved', 'Declined', 'In Review'];

const keep = endpoint(NEWS, async ({ session_id, status, decision }, { service }) => {
  // Whoever broke off may begin again: only a finished check moves the request on.
  if (!FINISHED.includes(status)) return {};
  const isKnown = unwrap(
    await service.rpc('save_identity_decision', {
      p_session_id: session_id,
      p_decision: { ...decision, status },
    }),
  );
  if (!isKnown) throw new Refusal('unknown check', 404);
  return {};
});

/** The identity service tells how a check went. It has no login here: its signature speaks for it. */
export const handler: Handler = async (request, env) => {
  const body = await request.text();
  const secret = env.identity?.callbackSecret;
  if (!secret || !(await isSigned(body, request.headers.get(SIGNATURE_HEADER), secret))) {
    return new Response(null, { status: 401 });
  }
  return keep(new Request(request.url, { method: 'POST', body }), env);
};
