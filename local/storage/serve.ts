/*
 * Builds the HTTP reply for a stored object, either as it was uploaded or as a picture made by
 * renderPicture. Both ways send their type through typeHeaders, which decides what a browser may
 * display. Neither takes a caller, so the object handed in must be one that the sender may read.
 */
import type { Backend } from '../backend.ts';
import { readBytes } from './bytes.ts';
import { objectNotFound, StorageError } from './errors.ts';
import { renderPicture, type Transform } from './render.ts';

export interface StoredObject {
  name: string;
  version: string;
  metadata: { eTag: string; mimetype: string; cacheControl: string; lastModified: string };
}

/** The first and last byte that a single `Range` asks for; several ranges are sent whole. */
function rangeOf(header: string | null, size: number): [first: number, last: number] | undefined {
  // A missing header, several ranges or a bare "bytes=-" leave both ends empty, and the whole
  // object is sent.
  const [, from = '', to = ''] = header?.match(/^bytes=(\d*)-(\d*)$/) ?? [];
  if (!from && !to) return undefined;
  // Without a first number the second counts from the end: "bytes=-2" of 10 bytes gives 8 to 9. A
  // count beyond the size starts at 0.
  const first = from ? Number(from) : Math.max(0, size - Number(to));
  const last = from && to ? Math.min(Number(to), size - 1) : size - 1;
  // "bytes=10-" of 10 bytes gives 10 to 9 and ends here, as does any range of an empty object.
  if (first > last) throw new StorageError(416, 'InvalidRange', 'The range is not satisfiable');
  return [first, last];
}

/** What `?download` asks for: saved under the given name, or under the object's own. */
function dispositionOf(url: URL, name: string): Record<string, string> {
  // Null means the parameter is absent; an empty value asks for the object's own name, "b.txt" for
  // "a/b.txt".
  const asked = url.searchParams.get('download');
  if (asked === null) return {};
  const fileName = encodeURIComponent(asked || name.slice(name.lastIndexOf('/') + 1));
  return { 'content-disposition': `attachment; filename*=UTF-8''${fileName}` };
}

/** Types that browsers show without running anything. */
const HARMLESS =
  /^(image\/(avif|gif|jpeg|png|webp)|(audio|video)\/[\w.+-]+|text\/plain|application\/pdf)$/i;

/**
 * The pattern spans the whole type, so SVG, HTML and also "text/plain; charset=utf-8" go out as
 * plain bytes, which browsers save instead of showing.
 */
const typeHeaders = (type: string) => ({
  'content-type': HARMLESS.test(type) ? type : 'application/octet-stream',
  'x-content-type-options': 'nosniff',
});

/** A picture in the size and form that was asked for. */
export async function serveRendered(
  backend: Backend,
  request: Request,
  object: StoredObject,
  transform: Transform,
): Promise<Response> {
  const accepted = request.headers.get('accept') ?? '';
  const { bytes, type } = await renderPicture(backend, object, transform, accepted);
  // One address can give WebP or the original format, so caches must keep the replies apart by the
  // accept header.
  return new Response(new Uint8Array(bytes), {
    headers: {
      ...typeHeaders(type),
      'cache-control': object.metadata.cacheControl,
      'content-length': String(bytes.length),
      vary: 'accept',
    },
  });
}

export async function serveObject(
  backend: Backend,
  request: Request,
  object: StoredObject,
): Promise<Response> {
  const { eTag, mimetype, cacheControl, lastModified } = object.metadata;
  const headers: Record<string, string> = {
    'cache-control': cacheControl,
    etag: eTag,
    'last-modified': new Date(lastModified).toUTCString(),
    'accept-ranges': 'bytes',
  };
  // This comes before the bytes are read, so an unchanged object costs no read.
  if (request.headers.get('if-none-match') === eTag) {
    return new Response(null, { status: 304, headers });
  }
  const bytes = await readBytes(backend, object.version);
  if (!bytes) throw objectNotFound();
  const range = rangeOf(request.headers.get('range'), bytes.length);
  // The range includes its last byte, while slice stops before its end: 2 to 4 needs slice(2, 5).
  const body = range ? bytes.slice(range[0], range[1] + 1) : bytes;
  if (range) headers['content-range'] = `bytes ${range[0]}-${range[1]}/${bytes.length}`;
  return new Response(new Uint8Array(body), {
    status: range ? 206 : 200,
    headers: {
      ...headers,
      ...dispositionOf(new URL(request.url), object.name),
      ...typeHeaders(mimetype),
      'content-length': String(body.length),
    },
  });
}
