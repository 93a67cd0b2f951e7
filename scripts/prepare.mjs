// Makes a fresh clone runnable. Uses nothing that has to be installed first.
import { execFileSync, spawnSync } from 'node:child_process';
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

const root = join(import.meta.dirname, '..');

/** Installs the packages of the lock file, unless they are the ones already there. */
export function installPackages() {
  const [major] = process.versions.node.split('.');
  if (Number(major) < 20) throw new Error(`Node 20 or later is needed; this is ${process.version}`);
  const lockFile = join(root, 'package-lock.json');
  const lock = readFileSync(lockFile, 'utf8');
  const mark = join(root, 'node_modules/.installed-lock');
  if (existsSync(mark) && readFileSync(mark, 'utf8') === lock) return;
  console.log('Installing packages…');
  // Over packages that are already there, `install` only mends what differs. It leaves the lock file alone, which each
  // version of npm would write in its own way.
  const command = existsSync(join(root, 'node_modules')) ? 'install' : 'ci';
  // Also in a build, whose environment would have npm take the development tools away.
  const options = ['--no-save', '--include=dev', '--no-audit', '--no-fund', '--loglevel=error'];
  execFileSync('npm', [command, ...options], {
    cwd: root,
    stdio: 'inherit',
    shell: process.platform === 'win32',
  });
  // A new file: copies of the folder that were made with hard links share the old one.
  rmSync(mark, { force: true });
  writeFileSync(mark, lock);
}

function findOnPath(names) {
  for (const folder of (process.env.PATH ?? '').split(':')) {
    for (const name of names) {
      if (folder && existsSync(join(folder, name))) return join(folder, name);
    }
  }
  return undefined;
}

/** Installs Debian's packages, where we may. */
function install(...packages) {
  if (process.getuid?.() !== 0 || !findOnPath(['apt-get'])) return;
  console.log(`Installing ${packages[0]}…`);
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
  spawnSync('apt-get', ['update', '-qq'], { env, stdio: 'ignore' });
  spawnSync('apt-get', ['install', '-y', '-qq', ...packages], { env, stdio: 'ignore' });
}

const BROWSERS = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

/** The browser that the journeys run in: CHROMIUM, or one on the path, or Debian's, installed. */
export function installBrowser() {
  const found = process.env.CHROMIUM ?? findOnPath(BROWSERS);
  if (found) return found;
  install('chromium');
  const installed = findOnPath(BROWSERS);
  if (!installed) throw new Error('The tests need Chromium: install it, or name it in CHROMIUM.');
  return installed;
}

/** What the old Chrome of a journey, which comes as a package, doesn't bring along. Most browsers need it, too. */
export function installOldBrowserParts() {
  if (!existsSync('/usr/lib/x86_64-linux-gnu/libnspr4.so')) install('libnspr4');
}

/** The web server whose configuration is tried. Where it can't be had, its journey says so. */
export function installWebServer() {
  if (existsSync('/usr/lib/nginx/modules/ngx_http_brotli_static_module.so')) return;
  install('nginx', 'libnginx-mod-http-brotli-static');
}

/** The client with which the guide's commands are tried. */
export function installDatabaseClient() {
  if (!findOnPath(['psql'])) install('postgresql-client');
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
