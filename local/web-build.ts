import { execFileSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

const root = join(dirname(fileURLToPath(import.meta.url)), '..');
/** WEB_BUILD lets two people build side by side in one checkout. */
export const webFolder = process.env.WEB_BUILD ?? join(root, 'dist/web');
const SOURCES = [
  'src',
  'assets',
  'public',
  'app.config.ts',
  'metro.config.js',
  'package-lock.json',
];

function fingerprint(): string {
  const hash = createHash('sha256');
  const add = (path: string) => {
    if (!existsSync(path) || path.endsWith('.gen.ts') || path.includes('.test.')) return;
    if (statSync(path).isDirectory()) {
      for (const name of readdirSync(path).sort()) add(join(path, name));
    } else {
      hash.update(path.slice(root.length)).update(readFileSync(path));
    }
  };
  for (const source of SOURCES) add(join(root, source));
  // Build-time settings are part of the result.
  for (const name of Object.keys(process.env).sort()) {
    if (name.startsWith('EXPO_PUBLIC_')) hash.update(`${name}=${process.env[name]}`);
  }
  return hash.digest('hex');
}

/** Builds the web app, unless the last build is of the same sources. */
export function buildWeb(): void {
  const mark = join(webFolder, '.fingerprint');
  const current = fingerprint();
  if (existsSync(mark) && readFileSync(mark, 'utf8') === current) return;
  console.log('Building the web app…');
  execFileSync(
    process.execPath,
    [
      join(root, 'node_modules/expo/bin/cli'),
      'export',
      '--platform',
      'web',
      '--output-dir',
      webFolder,
    ],
    { cwd: root, stdio: 'pipe', env: { ...process.env, CI: '1', EXPO_OFFLINE: '1' } },
  );
  writeFileSync(mark, current);
}
