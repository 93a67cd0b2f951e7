import {
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createClient, type SupabaseClient } from '@supabase/supabase-js';
import WebSocket from 'ws';
import { Database, schemaFingerprint } from '../local/db.ts';
import { type RunningBackend, type StartOptions, startBackend } from '../local/server.ts';
import { withoutKeyAsToken } from '../src/core/network/api-key.ts';

/** The migrated, empty database as a file, made once per schema and shared by all workers. */
async function snapshot(): Promise<Blob> {
  const folder = join(tmpdir(), 'dedevav-snapshots');
  const file = join(folder, `${schemaFingerprint()}.tar`);
  if (!existsSync(file)) {
    mkdirSync(folder, { recursive: true });
    removeOld(folder);
    const db = await Database.open();
    const dump = Buffer.from(await (await db.dump()).arrayBuffer());
    await db.close();
    // Written aside and renamed, so that a worker never reads another's half file.
    writeFileSync(`${file}.${process.pid}`, dump);
    renameSync(`${file}.${process.pid}`, file);
  }
  return new Blob([new Uint8Array(readFileSync(file))]);
}

const DAY = 24 * 3_600_000;

/** Each change of the schema leaves 40 MB behind. */
function removeOld(folder: string): void {
  for (const name of readdirSync(folder)) {
    const file = join(folder, name);
    const made = statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0;
    if (Date.now() - made > DAY) rmSync(file, { force: true });
  }
}

/** A backend of the test's own, with the real schema and nothing in it. */
export async function startTestBackend(options: StartOptions = {}): Promise<RunningBackend> {
  return startBackend({ snapshot: await snapshot(), ...options });
}

/** The official client as a visitor, or with a key or token of the caller's choice. */
export function clientOf(
  backend: Pick<RunningBackend, 'url' | 'anonKey'>,
  key = backend.anonKey,
): SupabaseClient {
  const isToken = !key.startsWith('sb_');
  return createClient(backend.url, isToken ? backend.anonKey : key, {
    auth: { persistSession: false, autoRefreshToken: false, detectSessionInUrl: false },
    // Node 20 has no WebSocket of its own.
    realtime: { transport: WebSocket as never },
    global: {
      fetch: withoutKeyAsToken(fetch),
      headers: isToken ? { Authorization: `Bearer ${key}` } : {},
    },
  });
}
