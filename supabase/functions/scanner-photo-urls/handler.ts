import { z } from 'zod';
import { endpoint } from '../_shared/endpoint.ts';
import { unwrap } from '../_shared/errors.ts';

const ONE_HOUR = 3600;

/** Addresses of private scan photos. Asked as the caller, storage signs only what they may see. */
export const handler = endpoint(z.object({ paths: z.array(z.string()) }), async (input, call) => {
  if (input.paths.length === 0) return { urls: {} };
  const photos = call.caller.storage.from('scanner-media');
  const signed = unwrap(await photos.createSignedUrls(input.paths, ONE_HOUR));
  const found = signed.filter(({ path, signedUrl }) => path && signedUrl);
  return { urls: Object.fromEntries(found.map(({ path, signedUrl }) => [path, signedUrl])) };
});
