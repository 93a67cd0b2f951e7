import { randomBytes } from 'node:crypto';
import {
  existsSync,
  linkSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statfsSync,
  writeFileSync,
} from 'node:fs';
import { join } from 'node:path';
import { schemaFingerprint } from './db.ts';

/** Why the system does not start, for the person who started it. */
export class CannotStart extends Error {}

/** Tells a process from a later one with its number; empty when there is none. */
function lifeOf(pid: string): string {
  try {
    // Linux says when it began, in the 20th field after its name.
    return readFileSync(`/proc/${pid}/stat`, 'utf8').split(') ').at(-1)!.split(' ')[19]!;
  } catch {
    if (existsSync('/proc/self/stat')) return '';
  }
  try {
    process.kill(Number(pid), 0);
    return 'running';
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === 'EPERM' ? 'running' : '';
  }
}

const LOCK = /^lock-(\d+)$/;

const locksIn = (folder: string) =>
  readdirSync(folder)
    .flatMap((name) => Number(LOCK.exec(name)?.[1] ?? []))
    .sort((a, b) => b - a);

/**
 * Two processes writing one database would ruin it. The newest lock says who has the folder. Where its
 * process has died, whoever makes the next one takes over: only one can.
 */
function claim(folder: string): void {
  const mine = `${process.pid} ${lifeOf(String(process.pid))}`;
  const draft = join(folder, `lock-of-${process.pid}`);
  writeFileSync(draft, mine);
  try {
    for (;;) {
      const [newest = 0] = locksIn(folder);
      if (newest) {
        let holder: string;
        try {
          holder = readFileSync(join(folder, `lock-${newest}`), 'utf8');
        } catch {
          continue;
        }
        const [pid = '', life] = holder.split(' ');
        if (life && lifeOf(pid) === life) {
          throw new CannotStart('The system is running already, on the same data.');
        }
      }
      const next = newest + 1;
      try {
        // Appears with its content, and only where there is none.
        linkSync(draft, join(folder, `lock-${next}`));
      } catch (error) {
        if ((error as NodeJS.ErrnoException).code === 'EEXIST') continue;
        throw error;
      }
      const [latest, ...older] = locksIn(folder);
      if (latest === next) {
        for (const number of older) rmSync(join(folder, `lock-${number}`), { force: true });
        return;
      }
      // Others came and went since we looked.
      rmSync(join(folder, `lock-${next}`), { force: true });
    }
  } finally {
    rmSync(draft, { force: true });
  }
}

interface DataFolder {
  isNew: boolean;
  jwtSecret: string;
  /** To be called once the folder is filled: a start that is broken off before is begun anew. */
  markComplete(): void;
}

/** Less, and the database dies of the first larger change. */
const LEAST_SPACE = 200_000_000;

/** Makes the folder ready for this schema, keeping what it holds where it can. */
export function openDataFolder(folder: string, fresh: boolean): DataFolder {
  mkdirSync(folder, { recursive: true });
  const { bavail, bsize } = statfsSync(folder);
  if (bavail * bsize < LEAST_SPACE) {
    throw new CannotStart(`The disk is full: the data in ${folder} needs 200 MB to grow.`);
  }
  claim(folder);
  const contents = () => readdirSync(folder).filter((name) => !LOCK.test(name));
  const mark = join(folder, 'schema');
  const schema = schemaFingerprint();
  const found = existsSync(mark) ? readFileSync(mark, 'utf8') : null;
  if (fresh || found === null) {
    for (const name of contents()) rmSync(join(folder, name), { recursive: true, force: true });
  } else if (found !== schema) {
    const aside = `${folder}.old`;
    rmSync(aside, { recursive: true, force: true });
    mkdirSync(aside);
    for (const name of contents()) renameSync(join(folder, name), join(aside, name));
    console.log(`The schema has changed: starting with new demo data. The former is in ${aside}`);
  }
  const isNew = contents().length === 0;
  const secretFile = join(folder, 'jwt-secret');
  if (isNew) writeFileSync(secretFile, randomBytes(32).toString('hex'), { mode: 0o600 });
  return {
    isNew,
    jwtSecret: readFileSync(secretFile, 'utf8'),
    markComplete: () => writeFileSync(mark, schema),
  };
}
