import { z } from 'zod';
import { endpoint } from '../_shared/endpoint.ts';
import { unwrap } from '../_shared/errors.ts';
import { identityPhotos } from '../_shared/identity/photos.ts';
import { readImage } from '../_shared/images.ts';

const MAX_BYTES = 10_000_000;
const REFUSALS = {
  tooLarge: 'ERR-VERIF-094: photo trop lourde (10 Mo maximum)',
  format: 'ERR-VERIF-096: seules les photos JPG et PNG sont acceptées',
};

/** Stores one photo that proves a Page's business, and returns which of the three it is. */
export const handler = endpoint(
  z.object({ requestId: z.uuid(), base64: z.string() }),
  async ({ requestId, base64 }, { caller, service }) => {
    unwrap(await caller.rpc('check_identity_evidence', { p_request_id: requestId }));
    const image = readImage(base64, MAX_BYTES, REFUSALS);
    const photos = identityPhotos(service);
    const path = `${requestId}/${crypto.randomUUID()}.${image.extension}`;
    await photos.store(path, image);
    // After a failure the photo stays: it may have been added though the reply was lost, and staff would find
    // a gap. Those that belong to nothing are removed at night.
    const added = await caller.rpc('add_identity_evidence', {
      p_request_id: requestId,
      p_path: path,
    });
    return { position: unwrap(added) };
  },
);
