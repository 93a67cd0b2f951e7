import { z } from 'zod';
import { endpoint } from '../_shared/endpoint.ts';
import { Refusal, unwrap } from '../_shared/errors.ts';

const INPUT = z.object({
  requestId: z.uuid(),
  declaredPhone: z.string().regex(/^\+[1-9]\d{6,14}$/),
});

/** Begins the check of somebody's papers, for a request that staff have authorised. */
export const handler = endpoint(INPUT, async (input, { caller, service, env }) => {
  unwrap(await caller.rpc('check_identity_verification_start', { p_request_id: input.requestId }));
  if (!env.identity) throw new Refusal('ERR-VERIF-000: vérification indisponible', 503);
  const check = await env.identity.startCheck(input.requestId, input.declaredPhone);
  // Who broke a check off is handed the same one again. Its day begins anew.
  unwrap(
    await service.from('identity_verification_sessions').upsert({
      id: check.id,
      request_id: input.requestId,
      phone: input.declaredPhone,
      created_at: new Date().toISOString(),
    }),
  );
  return { decision: 'PENDING', verificationUrl: check.url, clientToken: check.clientToken };
});
