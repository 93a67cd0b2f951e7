import type { Call } from '../endpoint.ts';
import { unwrap } from '../errors.ts';
import type { ImageFile } from '../images.ts';

const FIVE_MINUTES = 300;

/** Where a photo of a check lies; the database looks there, too. */
export const documentPath = (request: string, docType: string | null) =>
  `${request}/documents/${docType}`;

/** Photos of identity papers and businesses, which no device shall keep. */
export function identityPhotos(service: Call['service']) {
  const bucket = service.storage.from('identity-media');
  return {
    async store(path: string, { bytes, type }: ImageFile): Promise<void> {
      // The storage puts "max-age=" before it.
      const options = { contentType: type, cacheControl: '0, no-store', upsert: true };
      unwrap(await bucket.upload(path, bytes, options));
    },
    addressOf: async (path: string) =>
      unwrap(await bucket.createSignedUrl(path, FIVE_MINUTES)).signedUrl,
  };
}
