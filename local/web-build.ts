import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { promisify } from 'node:util';
import { brotliCompress } from 'node:zlib';
import { parseProjectEnv } from '@expo/env';
import { CODE_FOLDER } from './code-files.ts';
import { readCodeFiles } from './code-weight.ts';
import { addFirstScreen, pageScript } from './first-screen.ts';
import { withPolicy } from './page-policy.ts';

const root = join(dirname(fileURLToPath(import.meta.url)), '..');
/** WEB_BUILD lets two people build side by side in one checkout. */
export const webFolder = process.env.WEB_BUILD ?? join(root, 'dist/web');
const compress = promisify(brotliCompress);
const SETTINGS = ['app.config.ts', '.env', '.env.local', '.env.production'];
const SOURCES = [
  ...SETTINGS,
  'src',
  'assets',
  'public',
  'metro.config.js',
  'package-lock.json',
  'local/code-files.ts',
  'local/first-screen.ts',
  'local/page-policy.ts',
  'local/web-build.ts',
];

function fingerprint(sources: string[]): string {
  const hash = createHash('sha256');
  const add = (path: string) => {
    if (!existsSync(path) || /\.gen\.ts$|fonts\/icons|\.test\./.test(path)) return;
    if (statSync(path).isDirectory()) {
      for (const name of readdirSync(path).sort()) add(join(path, name));
    } else {
      hash.update(path.slice(root.length)).update(readFileSync(path));
    }
  };
  for (const source of sources) add(join(root, source));
  // Build-time settings are part of the result.
  for (const name of Object.keys(process.env).sort()) {
    if (name.startsWith('EXPO_PUBLIC_')) hash.update(`${name}=${process.env[name]}`);
  }
  return hash.digest('hex');
}

/** Has the page fetch the app's code: what the screen at its address needs, all at once. */
async function addCode(page: string): Promise<string> {
  const { first, files, parts } = readCodeFiles(webFolder);
  const names = { folder: `/${CODE_FOLDER}/`, first, files, parts };
  const script = await pageScript('src/shell/page-code.ts', { CODE_FILES: names });
  const ahead = first.map(
    (name) => `<link rel="preload" as="script" href="/${CODE_FOLDER}/${name}" />`,
  );
  return page
    .replace('</head>', () => `${ahead.join('')}</head>`)
    .replace('</body>', () => `${script}</body>`);
}

/** Has the first icons come beside the code, which waits for them before it shows anything. */
function preloadIcons(page: string): string {
  const folder = 'assets/assets/fonts';
  const font = readdirSync(join(webFolder, folder)).find((name) => name.startsWith('icons-start'));
  if (!font) throw new Error('The build has no icon font.');
  const link = `<link rel="preload" as="font" crossorigin href="/${folder}/${font}" />`;
  return page.replace('</head>', `${link}</head>`);
}

/** Leaves each file's compressed form beside it: the smallest takes too long to make on demand. */
async function compressFiles(): Promise<void> {
  const files = readdirSync(webFolder, { recursive: true, encoding: 'utf8' })
    .filter((file) => /\.(html|js|css|json|svg|wasm)$/.test(file))
    .map((file) => join(webFolder, file));
  await Promise.all(
    files.map(async (file) => writeFileSync(`${file}.br`, await compress(readFileSync(file)))),
  );
}

/** Builds the web app, unless the last build is of the same sources. */
export async function buildWeb(): Promise<void> {
  const mark = join(webFolder, '.fingerprint');
  const current = fingerprint(SOURCES);
  const [built, builtSettings] = existsSync(mark) ? readFileSync(mark, 'utf8').split('\n') : [];
  if (built === current) return;
  // The bundler keeps modules with the settings written into them.
  const settings = fingerprint(SETTINGS);
  const cache = settings === builtSettings ? [] : ['--clear'];
  console.log('Building the web app…');
  const { status, stderr } = spawnSync(
    process.execPath,
    [
      join(root, 'node_modules/expo/bin/cli'),
      'export',
      '--platform',
      'web',
      '--output-dir',
      webFolder,
      ...cache,
    ],
    { cwd: root, encoding: 'utf8', env: { ...process.env, CI: '1', EXPO_OFFLINE: '1' } },
  );
  if (status !== 0) throw new Error(`The web app was not built:\n${stderr}`);
  const startPage = join(webFolder, 'index.html');
  const page = preloadIcons(await addCode(readFileSync(startPage, 'utf8')));
  const { EXPO_PUBLIC_TURNSTILE_SCRIPT_URL: botCheck } = {
    ...parseProjectEnv(root, { mode: 'production' }).env,
    ...process.env,
  };
  writeFileSync(startPage, withPolicy(await addFirstScreen(page), [], botCheck || undefined));
  await compressFiles();
  writeFileSync(mark, `${current}\n${settings}`);
}
