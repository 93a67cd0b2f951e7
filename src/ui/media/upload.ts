/*
 * Sends pictures to the backend and obtains addresses for the private ones. Uploads of profile,
 * page, post, product and scan pictures differ in their `kind` and details, and share one function
 * call that returns the reference to keep. Support photos go straight into their storage bucket
 * instead. Scan photos are read back through a signing function first, with storage itself for
 * whatever that leaves open. Failures reach the caller as errors, except those of the signing
 * function, which lead to the fallback.
 */
import { supabase } from '#/core/client';
import { unwrap, unwrapFunction } from '#/core/errors';
import { withTimeout } from '#/core/with-timeout';

type MediaUploadKind =
  | 'SCANNER_IMAGE'
  | 'PROFILE_AVATAR'
  | 'PROFILE_COVER'
  | 'PAGE_AVATAR'
  | 'PAGE_COVER'
  | 'PAGE_BOUTIQUE_COVER'
  | 'POST_IMAGE'
  | 'PRODUCT_IMAGE';

export type ScannerKind = 'product_authenticity' | 'skin_analysis';

interface MediaUploadRequest {
  kind: MediaUploadKind;
  /** Without a data-URI prefix. */
  base64: string;
  mimeType: string;
  scannerKind?: ScannerKind;
  pageId?: string;
  contextType?: 'POST' | 'MESSAGE';
}

/**
 * All fields are optional because the reply comes from outside and its type is not checked at run
 * time; the code tests what it needs.
 */
interface MediaUploadReply {
  ok?: boolean;
  ref?: string | null;
  url?: string | null;
  path?: string;
  error?: { message?: string };
}

const UPLOAD_TIMEOUT = 90_000;
const SIGNING_TIMEOUT = 20_000;
/**
 * In seconds, as storage expects it, while the two limits above are in milliseconds.
 */
const ONE_HOUR = 3600;

/** Stores one picture, and returns its reference as rows keep it, or its path for a scan. */
async function invokeMediaUpload(body: MediaUploadRequest): Promise<string> {
  const call = supabase.functions.invoke<MediaUploadReply>('media-upload', { body });
  const timedOut = () => new Error("ERR-NET-TIMEOUT: envoi de l'image trop long");
  // The time limit ends the waiting, not the request: no abort signal is passed on, so a late
  // upload may still be stored.
  const reply = await unwrapFunction(await withTimeout(call, UPLOAD_TIMEOUT, timedOut));
  // For other pictures `ref` comes first, and `url` stands in when it is null or absent.
  const stored = body.kind === 'SCANNER_IMAGE' ? reply?.path : (reply?.ref ?? reply?.url);
  // Without a reference the caller would keep an empty picture.
  if (reply?.ok && typeof stored === 'string' && stored) return stored;
  // `||` rather than `??`, so that an empty message also gives way to the general one.
  throw new Error(reply?.error?.message || "ERR-MEDIA-000: échec de l'envoi");
}

export const uploadPostImage = (
  _accountId: string,
  base64: string,
  mimeType: string,
  contextType: 'POST' | 'MESSAGE',
) => invokeMediaUpload({ kind: 'POST_IMAGE', base64, mimeType, contextType });

export const uploadProfileImage = (
  _accountId: string,
  which: 'avatar' | 'cover',
  base64: string,
  mimeType: string,
) =>
  invokeMediaUpload({
    kind: which === 'avatar' ? 'PROFILE_AVATAR' : 'PROFILE_COVER',
    base64,
    mimeType,
  });

function pageKind(which: 'avatar' | 'cover' | 'boutique_cover'): MediaUploadKind {
  if (which === 'avatar') return 'PAGE_AVATAR';
  return which === 'cover' ? 'PAGE_COVER' : 'PAGE_BOUTIQUE_COVER';
}

export const uploadPageImage = (
  _accountId: string,
  pageId: string,
  which: 'avatar' | 'cover' | 'boutique_cover',
  base64: string,
  mimeType: string,
) => invokeMediaUpload({ kind: pageKind(which), pageId, base64, mimeType });

export const uploadProductImage = (pageId: string, base64: string, mimeType: string) =>
  invokeMediaUpload({ kind: 'PRODUCT_IMAGE', pageId, base64, mimeType });

export const uploadScannerImage = (
  _accountId: string,
  scannerKind: ScannerKind,
  base64: string,
  mimeType: string,
) => invokeMediaUpload({ kind: 'SCANNER_IMAGE', scannerKind, base64, mimeType });

type AddressByPath = Record<string, string | null>;

/**
 * Never rejects: a timeout, a refusal or an odd reply gives an empty or partial record, and the
 * caller treats each absent path as still to be signed.
 */
async function signedByFunction(
  paths: readonly string[],
  width: number | undefined,
): Promise<AddressByPath> {
  try {
    const reply = await withTimeout(
      supabase.functions.invoke('scanner-photo-urls', { body: { paths, width } }),
      SIGNING_TIMEOUT,
      () => new Error('ERR-NET-TIMEOUT: adresses des photos trop longues à obtenir'),
    );
    const urls = reply.data?.ok ? Object.entries(reply.data.urls ?? {}) : [];
    // Drops entries without an address, so that they are asked of storage too.
    return Object.fromEntries(urls.filter(([, url]) => typeof url === 'string')) as AddressByPath;
  } catch {
    // The caller then asks storage itself, which signs what its own rules allow.
    return {};
  }
}

/**
 * Addresses of private scan photos, good for an hour; null for a photo that has none. With a width (see
 * `resizedWidth`), the photos are made smaller before they are sent.
 */
export async function createScannerImageUrls(
  paths: readonly string[],
  width?: number,
): Promise<AddressByPath> {
  if (paths.length === 0) return {};
  const addresses = await signedByFunction(paths, width);
  const missing = paths.filter((path) => !addresses[path]);
  if (missing.length === 0) return addresses;
  // Set before storage answers, so a path that it doesn't sign stays in the result as null instead
  // of being absent.
  for (const path of missing) addresses[path] = null;
  const photos = supabase.storage.from('scanner-media');
  // A failure of the whole request throws here, while an error on a single photo just leaves that
  // one null.
  for (const { path, signedUrl, error } of unwrap(
    await photos.createSignedUrls(missing, ONE_HOUR),
  )) {
    if (path && signedUrl && !error) addresses[path] = signedUrl;
  }
  return addresses;
}

const EXTENSIONS: Record<string, string> = { 'image/jpeg': 'jpeg', 'image/png': 'png' };

/**
 * Eight digits in base 36, so 0-9 and a-z. They keep apart two photos sent within the same
 * millisecond.
 */
const randomCharacters = () =>
  Array.from({ length: 8 }, () => Math.floor(Math.random() * 36).toString(36)).join('');

/** Stores a photo for the support, and returns its path. */
export async function uploadSupportMedia(
  accountId: string,
  base64: string,
  contentType: string,
): Promise<string> {
  // The extension comes from this table and not from the text of the type, so "image/jpeg" gives
  // "jpeg" and "image/webp" is refused.
  const extension = EXTENSIONS[contentType];
  if (!extension) throw new Error('ERR-MEDIA-001: seules les images JPG et PNG sont acceptées');
  const path = `${accountId}/${Date.now()}-${randomCharacters()}.${extension}`;
  // `atob` returns one character per byte, with codes from 0 to 255, so each code is the byte
  // itself.
  const bytes = Uint8Array.from(atob(base64), (character) => character.charCodeAt(0));
  // With `upsert` off, a path already in use makes the upload fail instead of replacing the photo.
  // As each upload gets a new path, its file can be cached for a year (31,536,000 seconds).
  unwrap(
    await supabase.storage
      .from('support-media')
      .upload(path, bytes.buffer, { contentType, cacheControl: '31536000', upsert: false }),
  );
  return path;
}

/**
 * `ttlSeconds` is how long the address works; after that a new one has to be requested.
 */
export async function createSupportMediaSignedUrl(
  path: string,
  ttlSeconds = ONE_HOUR,
): Promise<string> {
  const reply = await supabase.storage.from('support-media').createSignedUrl(path, ttlSeconds);
  return unwrap(reply).signedUrl;
}
