import { type Backend, json, type Service } from '../backend.ts';
import type { Caller } from '../db.ts';
import { callerOf } from '../tokens.ts';
import { List, Remove, readBody, SignMany, SignOne } from './body.ts';
import { dropBytes } from './bytes.ts';
import { bucketNotFound, errorReply, objectNotFound, StorageError } from './errors.ts';
import { listObjects } from './list.ts';
import { type Transform, transformOf } from './render.ts';
import { type StoredObject, serveObject, serveRendered } from './serve.ts';
import { checkSignature, signedAddress } from './signing.ts';
import { storeObject } from './upload.ts';

const FIND =
  'select name, version, metadata from storage.objects where bucket_id = $1 and name = $2';

/** The object as the caller may see it; without a caller, past the row rules. */
async function findObject(backend: Backend, caller: Caller | null, bucket: string, name: string) {
  const { rows } = await backend.db.run(caller, (tx) =>
    tx.query<StoredObject>(FIND, [bucket, name]),
  );
  if (!rows[0]) throw objectNotFound();
  return rows[0];
}

async function isPublic(backend: Backend, bucket: string): Promise<boolean> {
  const { rows } = await backend.db.query<{ public: boolean }>(
    'select public from storage.buckets where id = $1',
    [bucket],
  );
  if (!rows[0]) throw bucketNotFound();
  return rows[0].public;
}

async function signMany(backend: Backend, caller: Caller, bucket: string, request: Request) {
  const { paths, expiresIn } = await readBody(request, SignMany);
  const { rows } = await backend.db.run(caller, (tx) =>
    tx.query<{ name: string }>(
      'select name from storage.objects where bucket_id = $1 and name = any ($2)',
      [bucket, paths],
    ),
  );
  const visible = new Set(rows.map((row) => row.name));
  return json(
    paths.map((path) =>
      visible.has(path)
        ? { error: null, path, signedURL: signedAddress(backend, `${bucket}/${path}`, expiresIn) }
        : {
            error: 'Either the object does not exist or you do not have access to it',
            path,
            signedURL: null,
          },
    ),
  );
}

async function removeObjects(backend: Backend, caller: Caller, bucket: string, request: Request) {
  const { prefixes } = await readBody(request, Remove);
  const { rows } = await backend.db.run(caller, async (tx) => {
    await tx.query(`select set_config('storage.allow_delete_query', 'true', true)`);
    return tx.query<{ version: string }>(
      'delete from storage.objects where bucket_id = $1 and name = any ($2) returning *',
      [bucket, prefixes],
    );
  });
  await Promise.all(rows.map((row) => dropBytes(backend, row.version)));
  return json(rows);
}

async function route(request: Request, backend: Backend): Promise<Response> {
  const url = new URL(request.url);
  const segments = url.pathname.split('/').slice(3).map(decodeURIComponent);
  const renders = segments[0] === 'render' && segments[1] === 'image';
  if (renders) segments.shift();
  const read = request.method === 'GET' || request.method === 'HEAD';
  const [resource, action, ...rest] = segments;
  if (read && resource === 'bucket' && !action) {
    const caller = callerOf(request, backend.jwtSecret, backend.now());
    const buckets = await backend.db.run(caller, (tx) => tx.query('select * from storage.buckets'));
    return json(buckets.rows);
  }
  if ((resource !== 'object' && !(renders && read)) || !action)
    throw new StorageError(404, 'not_found', 'Route not found');

  const serve = (object: StoredObject, transform?: Transform) =>
    renders
      ? serveRendered(backend, request, object, transform ?? transformOf(url.searchParams))
      : serveObject(backend, request, object);

  if (read && (action === 'public' || action === 'sign')) {
    const [bucket = '', ...path] = rest;
    const name = path.join('/');
    let signed: Transform | undefined;
    if (action === 'sign') {
      signed = checkSignature(backend, `${bucket}/${name}`, url.searchParams.get('token'));
    } else if (!(await isPublic(backend, bucket))) throw bucketNotFound();
    return serve(await findObject(backend, null, bucket, name), signed);
  }

  const caller = callerOf(request, backend.jwtSecret, backend.now());
  if (request.method === 'POST' && action === 'sign') {
    const [bucket = '', ...path] = rest;
    if (path.length === 0) return signMany(backend, caller, bucket, request);
    const name = path.join('/');
    const { expiresIn, transform } = await readBody(request, SignOne);
    await findObject(backend, caller, bucket, name);
    return json({ signedURL: signedAddress(backend, `${bucket}/${name}`, expiresIn, transform) });
  }
  if (request.method === 'POST' && action === 'list') {
    return json(await listObjects(backend, caller, rest[0] ?? '', await readBody(request, List)));
  }
  if (request.method === 'DELETE') return removeObjects(backend, caller, action, request);

  const [bucket = '', ...path] = action === 'authenticated' ? rest : segments.slice(1);
  const name = path.join('/');
  if (!read) return storeObject(backend, caller, request, bucket, name);
  const asCaller = (await isPublic(backend, bucket)) ? null : caller;
  return serve(await findObject(backend, asCaller, bucket, name));
}

/** Object storage as the hosted service speaks it; row rules on `storage.objects` decide. */
export const handleStorage: Service = (request, backend) =>
  route(request, backend).catch(errorReply);
