import { mkdir, readFile, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Backend } from '../backend.ts';

const inMemory = new WeakMap<Backend, Map<string, Uint8Array>>();

function memoryOf(backend: Backend): Map<string, Uint8Array> {
  const known = inMemory.get(backend);
  if (known) return known;
  const made = new Map<string, Uint8Array>();
  inMemory.set(backend, made);
  return made;
}

// Files are named by the version that the service made up, never by a caller's path.
const fileOf = (dataDir: string, version: string) => join(dataDir, 'storage', version);

export async function writeBytes(backend: Backend, version: string, bytes: Uint8Array) {
  if (!backend.dataDir) {
    memoryOf(backend).set(version, bytes);
    return;
  }
  await mkdir(join(backend.dataDir, 'storage'), { recursive: true });
  await writeFile(fileOf(backend.dataDir, version), bytes);
}

export async function readBytes(
  backend: Backend,
  version: string,
): Promise<Uint8Array | undefined> {
  if (!backend.dataDir) return memoryOf(backend).get(version);
  return readFile(fileOf(backend.dataDir, version)).catch((error) => {
    if (error.code === 'ENOENT') return undefined;
    throw error;
  });
}

export async function dropBytes(backend: Backend, version: string) {
  if (backend.dataDir) await rm(fileOf(backend.dataDir, version), { force: true });
  else memoryOf(backend).delete(version);
}
