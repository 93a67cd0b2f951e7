// Makes a fresh clone runnable. Uses nothing that has to be installed first.
import { execFileSync, spawnSync } from 'node:child_process';
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

const root = join(import.meta.dirname, '..');

/** Installs the packages of the lock file, unless they are the ones already there. */
export function installPackages() {
  const [major] = process.versions.node.split('.');
  if (Number(major) < 20) throw new Error(`Node 20 or later is needed; this is ${process.version}`);
  const lock = readFileSync(join(root, 'package-lock.json'), 'utf8');
  const mark = join(root, 'node_modules/.installed-lock');
  if (existsSync(mark) && readFileSync(mark, 'utf8') === lock) return;
  console.log('Installing packages…');
  // Over packages that are already there, `install` only mends what differs.
  const command = existsSync(join(root, 'node_modules')) ? 'install' : 'ci';
  execFileSync('npm', [command, '--no-audit', '--no-fund', '--loglevel=error'], {
    cwd: root,
    stdio: 'inherit',
    shell: process.platform === 'win32',
  });
  // A new file: copies of the folder that were made with hard links share the old one.
  rmSync(mark, { force: true });
  writeFileSync(mark, lock);
}

const BROWSERS = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

function findOnPath(names) {
  for (const folder of (process.env.PATH ?? '').split(':')) {
    for (const name of names) {
      if (folder && existsSync(join(folder, name))) return join(folder, name);
    }
  }
  return undefined;
}

/** The browser that the journeys run in: CHROMIUM, or one on the path, or Debian's, installed. */
export function installBrowser() {
  const found = process.env.CHROMIUM ?? findOnPath(BROWSERS);
  if (found) return found;
  if (process.getuid?.() === 0 && findOnPath(['apt-get'])) {
    console.log('Installing Chromium…');
    const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
    spawnSync('apt-get', ['update', '-qq'], { env, stdio: 'ignore' });
    spawnSync('apt-get', ['install', '-y', '-qq', 'chromium'], { env, stdio: 'ignore' });
    const installed = findOnPath(BROWSERS);
    if (installed) return installed;
  }
  throw new Error('The tests need Chromium: install it, or name it in CHROMIUM.');
}

/** Runs a tool of node_modules in the foreground; answers whether it succeeded. */
export function run(tool, args, env = {}, cwd = root) {
  const { status } = spawnSync(join(root, 'node_modules/.bin', tool), args, {
    cwd,
    stdio: 'inherit',
    env: { ...process.env, ...env },
    shell: process.platform === 'win32',
  });
  return status === 0;
}
