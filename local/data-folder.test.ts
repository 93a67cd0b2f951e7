/*
 * Runs `openDataFolder` on real folders below one temporary root, removed after the last test.
 * `leftBy` prepares a folder in a given state; the tests then look at what was kept, moved or
 * emptied, and at who gets the lock, within one process and among four started together.
 */
import { execFile } from 'node:child_process';
import { existsSync, mkdirSync, mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { afterAll, expect, it, vi } from 'vitest';
import { CannotStart, openDataFolder } from './data-folder.ts';
import { schemaFingerprint } from './db.ts';

const root = mkdtempSync(join(tmpdir(), 'data-folder-'));
afterAll(() => rmSync(root, { recursive: true }));

/** A folder as an earlier run left it, with something worth keeping. */
function leftBy(name: string, schema: string | null): string {
  const folder = join(root, name);
  mkdirSync(folder);
  writeFileSync(join(folder, 'kept'), '');
  // A folder that is not new has its secret read, not made: without this file the `same` case
  // would throw.
  writeFileSync(join(folder, 'jwt-secret'), 'secret');
  if (schema) writeFileSync(join(folder, 'schema'), schema);
  return folder;
}

it('keeps data, sets that of an older schema aside, and begins an unfinished folder anew', () => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  const cases = [
    { name: 'same', schema: schemaFingerprint(), isNew: false, isAside: false },
    { name: 'older', schema: 'older', isNew: true, isAside: true },
    { name: 'unfinished', schema: null, isNew: true, isAside: false },
  ];
  for (const { name, schema, isNew, isAside } of cases) {
    const folder = leftBy(name, schema);
    expect(openDataFolder(folder, false).isNew).toBe(isNew);
    expect([name, readdirSync(folder).includes('kept')]).toEqual([name, !isNew]);
    expect([name, existsSync(join(`${folder}.old`, 'kept'))]).toEqual([name, isAside]);
  }
});

it('gives a folder to one process at a time', () => {
  const folder = leftBy('taken', schemaFingerprint());
  openDataFolder(folder, false);
  // The lock names this process, which still lives, so even its own second call is refused. The
  // claim comes before the emptying that `true` asks for, hence `kept` survives.
  expect(() => openDataFolder(folder, true)).toThrow(CannotStart);
  expect(readdirSync(folder)).toContain('kept');
});

it('gives the folder of a killed process to one of many', async () => {
  const folder = leftBy('killed', schemaFingerprint());
  // No process has this number, so the lock counts as dead and the next to be made is `lock-8`.
  writeFileSync(join(folder, 'lock-7'), '999999999 1');
  const module = join(import.meta.dirname, 'data-folder.ts');
  const start = `
    import(${JSON.stringify(module)}).then(({ default: { openDataFolder } }) => {
      // All at the same moment.
      while (Date.now() < Number(process.argv[1]));
      try {
        openDataFolder(${JSON.stringify(folder)}, false);
        console.log('taken');
        setTimeout(() => {}, 1000);
      } catch (error) {
        console.log(error.message);
      }
    });`;
  // Leaves the processes three seconds to load. The winner then stays alive for one more, or a
  // late starter would find its holder dead and take over as well.
  const at = String(Date.now() + 3000);
  const outcomes = await Promise.all(
    Array.from({ length: 4 }, async () => {
      const options = ['--import', 'tsx', '--eval', start, at];
      const { stdout } = await promisify(execFile)(process.execPath, options);
      return stdout.trim();
    }),
  );
  expect(outcomes.toSorted()).toEqual([
    ...Array(3).fill('The system is running already, on the same data.'),
    'taken',
  ]);
});
