import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { createClient } from '@supabase/supabase-js';
import WebSocket from 'ws';
import type { Backend } from '../../local/backend.ts';
import type { Tx } from '../../local/db.ts';
import { standInAi } from '../../local/functions/ai/stand-in.ts';
import { demoWeb } from '../../local/functions/scanner/web.ts';
import { signToken } from '../../local/tokens.ts';
import { withoutKeyAsToken } from '../../src/core/network/api-key.ts';
import type { Handler } from '../functions/_shared/env.ts';

/** Calls a server function as somebody of the demo: by the stand-ins, whatever AI there is a key for. */
export async function callAs<Reply>(
  backend: Backend,
  account: string,
  handler: Handler,
  body: object,
): Promise<Reply> {
  const { url, anonKey, serviceKey, jwtSecret } = backend;
  const exp = Math.floor(backend.now() / 1000) + 60;
  const token = signToken({ role: 'authenticated', sub: account, aal: 'aal1', exp }, jwtSecret);
  const request = new Request(url, {
    method: 'POST',
    headers: { authorization: `Bearer ${token}` },
    body: JSON.stringify(body),
  });
  const reply = await handler(request, {
    ...{ url, anonKey, serviceKeys: [serviceKey] },
    ...{ ai: standInAi, web: demoWeb },
  });
  if (!reply.ok) throw new Error(await reply.text());
  return await reply.json();
}

/** The storage as our own servers use it. */
export const storageOf = ({ url, serviceKey }: Backend) =>
  createClient(url, serviceKey, {
    auth: { persistSession: false },
    global: { fetch: withoutKeyAsToken(fetch) },
    // Node 20 has no WebSocket of its own.
    realtime: { transport: WebSocket as never },
  }).storage;

/** Where the photos lie that somebody has scanned. */
export async function photoFolderOf(
  { db }: { db: Pick<Tx, 'query'> },
  account: string,
): Promise<string> {
  const sql = 'select photo_folder as folder from accounts where id = $1';
  const { rows } = await db.query<{ folder: string }>(sql, [account]);
  return rows[0]!.folder;
}

/** Stores a picture of the demo as somebody's photo for a scan, and returns its path. */
export async function storeScanPhoto(
  backend: Backend,
  account: string,
  kind: 'product_authenticity' | 'skin_analysis',
  photo: string,
): Promise<string> {
  const folder = `${await photoFolderOf(backend, account)}/${kind}`;
  return storePrivatePhoto(backend, 'scanner-media', folder, photo);
}

/** Stores a picture of the demo in a folder that only some people may read, and returns its path. */
export async function storePrivatePhoto(
  backend: Backend,
  bucket: 'scanner-media' | 'support-media' | 'identity-media',
  folder: string,
  photo: string,
): Promise<string> {
  const path = `${folder}/${photo}.jpg`;
  const picture = readFileSync(join(import.meta.dirname, 'media', `${photo}.jpg`));
  const { error } = await storageOf(backend)
    .from(bucket)
    .upload(path, picture, { contentType: 'image/jpeg' });
  if (error) throw error;
  return path;
}
