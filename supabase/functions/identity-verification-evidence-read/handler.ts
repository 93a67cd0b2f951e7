/*
 * Asks the database as the caller for a request's evidence, then addresses the stored photos
 * through the service client.
 */
import { z } from 'zod';
import { endpoint } from '../_shared/endpoint.ts';
import { unwrap } from '../_shared/errors.ts';
import { identityPhotos } from '../_shared/identity/photos.ts';

/** The photos that a Page handed in, for the staff who judge them. */
export const handler = endpoint(z.object({ requestId: z.uuid() }), async (input, call) => {
  const found = unwrap(
    await call.caller.rpc('admin_open_identity_evidence', { p_request_id: input.requestId }),
  );
  const photos = identityPhotos(call.service);
  // The addresses are made side by side but keep the order of the rows. One that fails rejects the
  // whole reply.
  const evidence = await Promise.all(
    found.map(async ({ id, slot_number, storage_path }) => ({
      id,
      slotNumber: slot_number,
      url: await photos.addressOf(storage_path),
    })),
  );
  return { evidence };
});
