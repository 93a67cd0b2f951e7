import { existsSync, mkdirSync, mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, it, vi } from 'vitest';
import { AlreadyRunning, openDataFolder } from './data-folder.ts';
import { schemaFingerprint } from './db.ts';

const root = mkdtempSync(join(tmpdir(), 'data-folder-'));
afterAll(() => rmSync(root, { recursive: true }));

/** A folder as an earlier run left it, with something worth keeping. */
function leftBy(name: string, schema: string | null): string {
  const folder = join(root, name);
  mkdirSync(folder);
  writeFileSync(join(folder, 'kept'), '');
  writeFileSync(join(folder, 'jwt-secret'), 'secret');
  if (schema) writeFileSync(join(folder, 'schema'), schema);
  return folder;
}

it('keeps data, sets that of an older schema aside, and begins an unfinished folder anew', async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  const cases = [
    { name: 'same', schema: schemaFingerprint(), isNew: false, isAside: false },
    { name: 'older', schema: 'older', isNew: true, isAside: true },
    { name: 'unfinished', schema: null, isNew: true, isAside: false },
  ];
  for (const { name, schema, isNew, isAside } of cases) {
    const folder = leftBy(name, schema);
    expect((await openDataFolder(folder, false)).isNew).toBe(isNew);
    expect([name, readdirSync(folder).includes('kept')]).toEqual([name, !isNew]);
    expect([name, existsSync(join(`${folder}.old`, 'kept'))]).toEqual([name, isAside]);
  }
});

it('gives a folder to one process at a time', async () => {
  const folder = leftBy('taken', schemaFingerprint());
  await openDataFolder(folder, false);
  await expect(openDataFolder(folder, true)).rejects.toThrow(AlreadyRunning);
  expect(readdirSync(folder)).toContain('kept');
});
