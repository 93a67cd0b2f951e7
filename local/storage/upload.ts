/*
 * Takes an upload, checks it against its bucket and stores it as bytes plus a database row. The
 * request is read either as a plain body or as a form, and both give the same Upload. Bytes are
 * kept under a random version that the row points to, so new ones can be written beside the old.
 * The row decides: if it is refused the new bytes go, and if it is accepted the replaced ones do.
 */
import { createHash, randomUUID } from 'node:crypto';
import { type Backend, json } from '../backend.ts';
import type { Caller } from '../db.ts';
import { dropBytes, writeBytes } from './bytes.ts';
import { bucketNotFound, StorageError } from './errors.ts';

interface Upload {
  bytes: Uint8Array;
  type: string;
  /**
   * A whole cache-control value: "max-age=3600" for a form that names no time, "no-cache" for a
   * plain body without the header.
   */
  maxAge: string;
  /** The sender's own notes on the object, as JSON. */
  notes: string | null;
}

/**
 * Null in either field means no limit of that kind.
 */
interface BucketLimits {
  file_size_limit: number | null;
  allowed_mime_types: string[] | null;
}

async function readUpload(request: Request): Promise<Upload> {
  const type = request.headers.get('content-type') ?? 'application/octet-stream';
  if (!type.startsWith('multipart/form-data')) {
    const notes = request.headers.get('x-metadata');
    return {
      bytes: new Uint8Array(await request.arrayBuffer()),
      type,
      maxAge: request.headers.get('cache-control') ?? 'no-cache',
      notes: notes && Buffer.from(notes, 'base64').toString(),
    };
  }
  // React Native's types, which the project loads too, know only a form's `append`.
  const form = (await request.formData().catch(() => {
    throw new StorageError(400, 'invalid_request', 'Unable to read the form');
  })) as unknown as Map<string, string | File>;
  // The first entry that isn't text is the file, whatever its field is called.
  const file = [...form.values()].find((value) => typeof value !== 'string');
  if (!file) throw new StorageError(400, 'invalid_request', 'No file in the form');
  return {
    bytes: new Uint8Array(await file.arrayBuffer()),
    type: file.type || 'application/octet-stream',
    maxAge: `max-age=${form.get('cacheControl') ?? '3600'}`,
    notes: (form.get('metadata') as string | undefined) ?? null,
  };
}

const accepts = (allowed: string, type: string) =>
  allowed.endsWith('/*') ? type.startsWith(allowed.slice(0, -1)) : type === allowed;

function checkLimits(bucket: BucketLimits, upload: Upload) {
  // The whole type, as it will be served: "image/jpeg;,text/html" is a page to browsers.
  const type = upload.type.trim().toLowerCase();
  if (bucket.allowed_mime_types && !bucket.allowed_mime_types.some((one) => accepts(one, type))) {
    throw new StorageError(415, 'invalid_mime_type', `mime type ${type} is not supported`);
  }
  if (bucket.file_size_limit !== null && upload.bytes.length > bucket.file_size_limit) {
    throw new StorageError(
      413,
      'Payload too large',
      'The object exceeded the maximum allowed size',
    );
  }
}

// The characters that the hosted service takes in a name.
const VALID_NAME = /^[\w/!\-.*'() &$@=;:+,?]+$/;

/**
 * The id is left out, so a replaced object keeps the one it had.
 */
const REPLACE = `on conflict (bucket_id, name) do update set version = excluded.version,
  metadata = excluded.metadata, owner = excluded.owner, owner_id = excluded.owner_id,
  user_metadata = excluded.user_metadata,  updated_at = now()`;

export async function storeObject(
  backend: Backend,
  caller: Caller,
  request: Request,
  bucketId: string,
  name: string,
): Promise<Response> {
  if (!VALID_NAME.test(name)) throw new StorageError(400, 'InvalidKey', `Invalid key: ${name}`);
  const { rows: buckets } = await backend.db.query<BucketLimits>(
    'select file_size_limit, allowed_mime_types from storage.buckets where id = $1',
    [bucketId],
  );
  if (!buckets[0]) throw bucketNotFound();
  const upload = await readUpload(request);
  checkLimits(buckets[0], upload);

  const replaces = request.method === 'PUT' || request.headers.get('x-upsert') === 'true';
  // Not run as the caller, so it also finds a row that the caller may not see. Nothing of it is
  // changed before the insert below has passed the row rules.
  const { rows: old } = await backend.db.query<{ id: string; version: string }>(
    'select id, version from storage.objects where bucket_id = $1 and name = $2',
    [bucketId, name],
  );
  const id = old[0]?.id ?? randomUUID();
  // Also new when replacing, so the old bytes stay readable until the row points to these.
  const version = randomUUID();
  const changed = new Date(backend.now()).toISOString();
  const owner = caller.claims?.sub ?? null;
  const metadata = {
    eTag: `"${createHash('md5').update(upload.bytes).digest('hex')}"`,
    size: upload.bytes.length,
    mimetype: upload.type,
    cacheControl: upload.maxAge,
    lastModified: changed,
    contentLength: upload.bytes.length,
    httpStatusCode: 200,
  };
  try {
    // Bytes go first, so that no row ever points to bytes that aren't written yet.
    await writeBytes(backend, version, upload.bytes);
    // As the caller: the bucket's row rules decide.
    await backend.db.run(caller, (tx) =>
      tx.query(
        `insert into storage.objects (id, bucket_id, name, owner, owner_id, version, metadata,
           user_metadata)
         values ($1, $2, $3, $4, $5, $6, $7, $8) ${replaces ? REPLACE : ''}`,
        [id, bucketId, name, owner, owner, version, JSON.stringify(metadata), upload.notes],
      ),
    );
  } catch (error) {
    // The row was refused or the writing failed, so nothing refers to this version.
    await dropBytes(backend, version);
    throw error;
  }
  // Reached only after the row was stored. Without REPLACE an existing row would have made the
  // insert fail, so the old version is now unused.
  if (old[0]) await dropBytes(backend, old[0].version);
  return json({ Id: id, Key: `${bucketId}/${name}` });
}
