// Makes what the repository doesn't hold: the icons in use, the browser's barcode reader, the types of
// the database and the addresses. Takes no time when all is up to date.
import { execFileSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, renameSync } from 'node:fs';
import { join } from 'node:path';
import { installPackages } from './prepare.mjs';

const root = join(import.meta.dirname, '..');

function makeDatabaseTypes() {
  const hash = createHash('sha256');
  for (const folder of ['local/platform', 'supabase/migrations']) {
    for (const name of readdirSync(join(root, folder)).sort()) {
      hash.update(readFileSync(join(root, folder, name)));
    }
  }
  const maker = join(root, 'scripts/database-types.mts');
  const heading = `// Made by scripts/generate.mjs from ${hash.update(readFileSync(maker)).digest('hex')}`;
  const file = join(root, 'src/core/database.gen.ts');
  if (existsSync(file) && readFileSync(file, 'utf8').startsWith(heading)) return;
  // Written aside and renamed, so that nobody reads half a file.
  const draft = `${file}.${process.pid}`;
  const tsx = join(root, 'node_modules/tsx/dist/cli.mjs');
  execFileSync(process.execPath, [tsx, maker, draft, heading], { stdio: 'inherit' });
  renameSync(draft, file);
}

installPackages();
makeDatabaseTypes();
await import('./route-types.mjs');
await import('./icons.mjs');
await import('./barcode-reader.mjs');
