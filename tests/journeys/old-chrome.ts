import { spawnSync } from 'node:child_process';
import { existsSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { brotliDecompress } from 'node:zlib';
import { type Browser, chromium } from 'playwright-core';

const packages = join(import.meta.dirname, '../../node_modules');
const packed = join(packages, '@sparticuz/chromium/bin');
const folder = join(packages, '.cache/chrome-110');

/** Why it can't run here; undefined where it can. */
export const WITHOUT_OLD_CHROME =
  process.platform === 'linux' && process.arch === 'x64'
    ? undefined
    : '(skipped: its Chrome is one for Linux)';

/** Unpacks the browser and the libraries that it was made with, once. */
async function unpack(): Promise<void> {
  if (existsSync(folder)) return;
  // Made aside and renamed, so that nobody starts half a browser.
  const place = `${folder}.${process.pid}`;
  mkdirSync(place, { recursive: true });
  const read = (name: string) => promisify(brotliDecompress)(readFileSync(join(packed, name)));
  writeFileSync(join(place, 'chrome'), await read('chromium.br'), { mode: 0o755 });
  const { status, stderr } = spawnSync('tar', ['-x', '-C', place], {
    input: await read('aws.tar.br'),
    encoding: 'utf8',
  });
  if (status !== 0) throw new Error(`The libraries were not unpacked: ${stderr}`);
  try {
    renameSync(place, folder);
  } catch (error) {
    rmSync(place, { recursive: true });
    if (!existsSync(folder)) throw error;
  }
}

/** Starts a real Chrome 110, of February 2023. */
export async function launchOldChrome(): Promise<Browser> {
  await unpack();
  return chromium.launch({
    executablePath: join(folder, 'chrome'),
    args: ['--no-zygote', '--disable-gpu', '--headless'],
    env: { ...process.env, LD_LIBRARY_PATH: join(folder, 'lib') },
  });
}
