/*
 * Lets the database decide, under the caller's own rights, which documents of a request may be
 * opened, and only then has the service client address the photos.
 */
import { z } from 'zod';
import { endpoint } from '../_shared/endpoint.ts';
import { unwrap } from '../_shared/errors.ts';
import { documentPath, identityPhotos } from '../_shared/identity/photos.ts';

/** The photos of somebody's identity check, for the staff who judge it. */
export const handler = endpoint(z.object({ requestId: z.uuid() }), async (input, call) => {
  const found = unwrap(
    await call.caller.rpc('admin_open_identity_documents', { p_request_id: input.requestId }),
  );
  const photos = identityPhotos(call.service);
  // Rows carry a type and no path, so each path is rebuilt from the request id and doc_type.
  const documents = await Promise.all(
    found.map(async ({ doc_type }) => ({
      docType: doc_type,
      url: await photos.addressOf(documentPath(input.requestId, doc_type)),
    })),
  );
  return { documents };
});
