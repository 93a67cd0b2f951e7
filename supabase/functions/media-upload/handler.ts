/*
 * Takes a base64 picture, reads it within a size limit and stores it in the bucket that its kind
 * selects. The caller's client first asks the database for a path; only with that path does the
 * service client write. What the caller says about the picture's type is checked by the schema,
 * but storage gets the type found by reading the bytes.
 */
import { z } from 'zod';
import { endpoint } from '../_shared/endpoint.ts';
import { unwrap } from '../_shared/errors.ts';
import { readImage } from '../_shared/images.ts';

// As large as the buckets allow.
const MAX_BYTES = 5_000_000;
const ONE_YEAR = '31536000';
// As long as the address of a private picture holds: it must not outlive a sign-out in some cache.
const ONE_HOUR = '3600';

const image = { base64: z.string(), mimeType: z.enum(['image/jpeg', 'image/png']) };

/**
 * The kind decides what else must be sent: a pageId for a Page's pictures, a scannerKind for a
 * scan.
 */
const Upload = z.discriminatedUnion('kind', [
  z.object({ kind: z.enum(['PROFILE_AVATAR', 'PROFILE_COVER', 'POST_IMAGE']), ...image }),
  z.object({
    kind: z.enum(['PAGE_AVATAR', 'PAGE_COVER', 'PAGE_BOUTIQUE_COVER', 'PRODUCT_IMAGE']),
    pageId: z.uuid(),
    ...image,
  }),
  z.object({
    kind: z.literal('SCANNER_IMAGE'),
    scannerKind: z.enum(['product_authenticity', 'skin_analysis']),
    ...image,
  }),
]);

/**
 * The satisfies clause makes a kind without a bucket a type error.
 */
const BUCKETS = {
  PROFILE_AVATAR: 'profile-media',
  PROFILE_COVER: 'profile-media',
  PAGE_AVATAR: 'profile-media',
  PAGE_COVER: 'profile-media',
  PAGE_BOUTIQUE_COVER: 'profile-media',
  PRODUCT_IMAGE: 'product-media',
  POST_IMAGE: 'post-media',
  SCANNER_IMAGE: 'scanner-media',
} satisfies Record<z.infer<typeof Upload>['kind'], string>;

/** Checks and stores one picture, and returns where it is. */
export const handler = endpoint(Upload, async (upload, { caller, service }) => {
  const pageId = 'pageId' in upload ? upload.pageId : undefined;
  const { bytes, type, extension } = readImage(upload.base64, MAX_BYTES);
  const bucket = BUCKETS[upload.kind];
  // Must come before the upload: a refusal here throws while nothing is stored yet.
  const path = unwrap(
    await caller.rpc('authorize_media_upload', {
      p_bucket: bucket,
      p_extension: extension,
      p_bytes: bytes.length,
      p_page_id: pageId ?? null,
      p_scan_kind: 'scannerKind' in upload ? upload.scannerKind : null,
    }),
  );
  unwrap(
    await service.storage.from(bucket).upload(path, bytes, {
      contentType: type,
      cacheControl: upload.kind === 'SCANNER_IMAGE' ? ONE_HOUR : ONE_YEAR,
    }),
  );
  return upload.kind === 'SCANNER_IMAGE' ? { path } : { ref: `${bucket}/${path}` };
});
