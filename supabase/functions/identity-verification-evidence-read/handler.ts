import { z } from 'zod';
import { endpoint } from '../_shared/endpoint.ts';
import { unwrap } from '../_shared/errors.ts';

const FIVE_MINUTES = 300;

/** The photos that a Page handed in, for the staff who judge them. */
export const handler = endpoint(z.object({ requestId: z.uuid() }), async (input, call) => {
  const found = unwrap(
    await call.caller.rpc('admin_list_identity_evidence', { p_request_id: input.requestId }),
  );
  const photos = call.service.storage.from('identity-media');
  const evidence = await Promise.all(
    found.map(async ({ id, slot_number, storage_path }) => {
      const { signedUrl } = unwrap(await photos.createSignedUrl(storage_path, FIVE_MINUTES));
      return { id, slotNumber: slot_number, url: signedUrl };
    }),
  );
  return { evidence };
});
