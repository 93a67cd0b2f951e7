import { z } from 'zod';
import { photosOf, withoutPhotos } from '../../../src/features/verification/decision.ts';
import { type Call, endpoint } from '../_shared/endpoint.ts';
import type { Handler } from '../_shared/env.ts';
import { Refusal, unwrap } from '../_shared/errors.ts';
import { documentPath, identityPhotos } from '../_shared/identity/photos.ts';
import { imageOf } from '../_shared/images.ts';
import { isSigned, SIGNATURE_HEADER } from '../_shared/signature.ts';

const NEWS = z.object({
  session_id: z.string(),
  status: z.string(),
  decision: z.record(z.string(), z.unknown()).nullish(),
});

const FINISHED = ['Approved', 'Declined', 'In Review'];

/** Keeps the photos themselves, which the service shows for a few hours only, and returns their kinds. */
async function keepPhotos(request: string, decision: object, { service, env }: Call) {
  const photos = identityPhotos(service);
  const kept = await Promise.all(
    photosOf(decision).map(async ({ docType, address }) => {
      const bytes = await env.identity?.loadPhoto(address);
      const image = bytes && imageOf(bytes);
      if (!image) return [];
      await photos.store(documentPath(request, docType), image);
      return [docType];
    }),
  );
  return kept.flat();
}

const keep = endpoint(NEWS, async ({ session_id, status, decision }, call) => {
  // Whoever broke off may begin again: only a finished check moves the request on.
  if (!FINISHED.includes(status)) return {};
  const save = async (found: object) =>
    unwrap(
      await call.service.rpc('save_identity_decision', {
        p_session_id: session_id,
        p_decision: { ...found, status },
      }),
    );
  const request = await save(decision ?? {});
  if (!request) throw new Refusal('unknown check', 404);
  if (decision) {
    // After a failure the service sends its news again.
    const kept = await keepPhotos(request, decision, call);
    // From here on, nobody sees them without a trace in the log.
    await save(withoutPhotos(decision, kept));
  }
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
