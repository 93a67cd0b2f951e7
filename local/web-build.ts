import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { promisify } from 'node:util';
import { brotliCompress } from 'node:zlib';
import { CODE_FOLDER } from './code-files.ts';
import { readCodeFiles } from './code-weight.ts';
import { buildEnvironment, isRelease } from './deployment.ts';
import { addFirstScreen, bundleForPage, pageScript } from './first-screen.ts';
import { withPolicy } from './page-policy.ts';

const root = join(dirname(fileURLToPath(import.meta.url)), '..');
/** WEB_BUILD lets two people build side by side in one checkout. */
export const webFolder = process.env.WEB_BUILD ?? join(root, isRelease ? 'dist/web' : 'dist/local');
/** With which settings the bundler last worked, wherever its build went. */
const settingsMark = join(root, 'dist/.settings');
const compress = promisify(brotliCompress);
const SETTINGS = ['app.config.ts'];
if (isRelease) SETTINGS.push('.env', '.env.local', '.env.production');
const SOURCES = [
  ...SETTINGS,
  'src',
  'assets',
  'public',
  'babel.config.js',
  'metro.config.js',
  'package-lock.json',
  'local/code-files.ts',
  'local/first-screen.ts',
  'local/page-policy.ts',
  'local/deployment.ts',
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
  const environment = buildEnvironment();
  for (const name of Object.keys(environment).sort()) {
    if (name.startsWith('EXPO_PUBLIC_')) hash.update(`${name}=${environment[name]}`);
  }
  return hash.digest('hex');
}

/** Writes the file that only browsers of past years load; gives its name. */
async function addBuiltIns(): Promise<string> {
  const code = await bundleForPage('src/platform/built-ins.ts');
  const hash = createHash('sha256').update(code).digest('hex').slice(0, 8);
  const name = `built-ins-${hash}.js`;
  writeFileSync(join(webFolder, CODE_FOLDER, name), code);
  return name;
}

/** Has the page fetch the app's code: what the screen at its address needs, all at once. */
async function addCode(page: string): Promise<string> {
  const { first, files, parts } = readCodeFiles(webFolder);
  const builtIns = await addBuiltIns();
  const names = { folder: `/${CODE_FOLDER}/`, builtIns, first, files, parts };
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
  const read = (path: string) => (existsSync(path) ? readFileSync(path, 'utf8') : undefined);
  if (read(mark) === current) return;
  // The bundler keeps modules with the settings written into them.
  const settings = fingerprint(SETTINGS);
  const cache = settings === read(settingsMark) ? [] : ['--clear'];
  mkdirSync(join(root, 'dist'), { recursive: true });
  writeFileSync(settingsMark, settings);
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
    { cwd: root, encoding: 'utf8', env: { ...buildEnvironment(), CI: '1', EXPO_OFFLINE: '1' } },
  );
  if (status !== 0) throw new Error(`The web app was not built:\n${stderr}`);
  const startPage = join(webFolder, 'index.html');
  const page = preloadIcons(await addCode(readFileSync(startPage, 'utf8')));
  const { EXPO_PUBLIC_TURNSTILE_SCRIPT_URL: botCheck } = buildEnvironment();
  writeFileSync(startPage, withPolicy(await addFirstScreen(page), [], botCheck || undefined));
  await compressFiles();
  writeFileSync(mark, current);
}
