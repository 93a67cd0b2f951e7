import { createHash, randomBytes } from 'node:crypto';
import { once } from 'node:events';
import { existsSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { connect, createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { schemaFingerprint } from './db.ts';

export class AlreadyRunning extends Error {}

/**
 * Two processes writing one database would ruin it. Whoever listens under the folder's name has it;
 * a name outlives its process, but then nobody answers.
 */
async function claim(folder: string): Promise<void> {
  const name = `dedevav-${createHash('sha256').update(folder).digest('hex').slice(0, 16)}`;
  const address = process.platform === 'win32' ? `\\\\.\\pipe\\${name}` : join(tmpdir(), name);
  const caller = connect(address);
  const isTaken = await once(caller, 'connect').then(
    () => true,
    () => false,
  );
  caller.destroy();
  if (isTaken) throw new AlreadyRunning('The system is running already, on the same data.');
  rmSync(address, { force: true });
  const holder = createServer((socket) => socket.destroy()).listen(address);
  await once(holder, 'listening');
  holder.unref();
}

interface DataFolder {
  isNew: boolean;
  jwtSecret: string;
  /** To be called once the folder is filled: a start that is broken off before is begun anew. */
  markComplete(): void;
}

/** Makes the folder ready for this schema, keeping what it holds where it can. */
export async function openDataFolder(folder: string, fresh: boolean): Promise<DataFolder> {
  await claim(folder);
  const mark = join(folder, 'schema');
  const schema = schemaFingerprint();
  const found = existsSync(mark) ? readFileSync(mark, 'utf8') : null;
  if (fresh || found === null) {
    rmSync(folder, { recursive: true, force: true });
  } else if (found !== schema) {
    const aside = `${folder}.old`;
    rmSync(aside, { recursive: true, force: true });
    renameSync(folder, aside);
    console.log(`The schema has changed: starting with new demo data. The former is in ${aside}`);
  }
  const isNew = !existsSync(folder);
  const secretFile = join(folder, 'jwt-secret');
  if (isNew) {
    mkdirSync(folder, { recursive: true });
    writeFileSync(secretFile, randomBytes(32).toString('hex'), { mode: 0o600 });
  }
  return {
    isNew,
    jwtSecret: readFileSync(secretFile, 'utf8'),
    markComplete: () => writeFileSync(mark, schema),
  };
}
