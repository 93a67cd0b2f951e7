import { z } from 'zod';
import { endpoint } from '../_shared/endpoint.ts';
import { unwrap } from '../_shared/errors.ts';

const ONE_HOUR = 3600;

const Request = z.object({
  // Each may cost a request to the storage.
  paths: z.array(z.string().max(300)).max(100),
  /** For small pictures: the storage resizes the photos before it sends them. */
  width: z.int().min(1).max(2500).optional(),
});

/** Addresses of private scan photos. Asked as the caller, storage signs only what they may see. */
export const handler = endpoint(Request, async ({ paths, width }, { caller }) => {
  if (paths.length === 0) return { urls: {} };
  const photos = caller.storage.from('scanner-media');
  if (width) {
    // Storage signs several addresses at once only for whole photos.
    const transform = { width, resize: 'contain' } as const;
    const signed = await Promise.all(
      paths.map(async (path) => {
        const { data } = await photos.createSignedUrl(path, ONE_HOUR, { transform });
        return data ? [[path, data.signedUrl]] : [];
      }),
    );
    return { urls: Object.fromEntries(signed.flat()) };
  }
  const signed = unwrap(await photos.createSignedUrls(paths, ONE_HOUR));
  const found = signed.filter(({ path, signedUrl }) => path && signedUrl);
  return { urls: Object.fromEntries(found.map(({ path, signedUrl }) => [path, signedUrl])) };
});
