// The whole system on this machine. Options: --fresh starts from the demo data again, --dev
// reloads the app as its source changes, --build only builds the web app and measures it,
// --port N listens elsewhere.
import { spawn } from 'node:child_process';
import { randomBytes } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';
import { DEMO_LOGINS, DEMO_PASSWORD, seedDemo } from '../supabase/seed/index.ts';
import { schemaFingerprint } from './db.ts';
import { startBackend } from './server.ts';
import { webSite } from './site.ts';
import { startTimers } from './timers.ts';
import { buildWeb } from './web-build.ts';

const root = join(dirname(fileURLToPath(import.meta.url)), '..');
const dataDir = join(root, '.data');
const { values: options } = parseArgs({
  options: {
    fresh: { type: 'boolean', default: false },
    dev: { type: 'boolean', default: false },
    build: { type: 'boolean', default: false },
    port: { type: 'string', default: process.env.PORT ?? '8100' },
  },
});

/** Two processes writing one database would ruin it. */
function claimData(): void {
  const mark = join(dataDir, 'pid');
  const owner = existsSync(mark) ? Number(readFileSync(mark, 'utf8')) : 0;
  try {
    if (owner) process.kill(owner, 0);
  } catch {
    return; // It ended without tidying up.
  }
  if (owner) throw new Error(`The system is running already (process ${owner}).`);
}

/** Data of an older schema can't be opened by this one: it is set aside, not thrown away. */
function prepareData(): { isNew: boolean; jwtSecret: string } {
  claimData();
  if (options.fresh) rmSync(dataDir, { recursive: true, force: true });
  const mark = join(dataDir, 'schema');
  const schema = schemaFingerprint();
  if (existsSync(dataDir) && (!existsSync(mark) || readFileSync(mark, 'utf8') !== schema)) {
    const aside = `${dataDir}.old`;
    rmSync(aside, { recursive: true, force: true });
    renameSync(dataDir, aside);
    console.log('The schema has changed: starting with new demo data. The former is in .data.old');
  }
  const isNew = !existsSync(dataDir);
  const secretFile = join(dataDir, 'jwt-secret');
  if (isNew) {
    mkdirSync(dataDir, { recursive: true });
    writeFileSync(secretFile, randomBytes(32).toString('hex'), { mode: 0o600 });
  }
  writeFileSync(join(dataDir, 'pid'), String(process.pid));
  return { isNew, jwtSecret: readFileSync(secretFile, 'utf8') };
}

async function start(): Promise<void> {
  const { isNew, jwtSecret } = prepareData();
  const backend = await startBackend({
    dataDir,
    jwtSecret,
    port: Number(options.port),
    site: options.dev ? undefined : webSite(),
  });
  if (isNew) {
    console.log('Filling in the demo…');
    await seedDemo(backend);
    // Marked last: a start that is broken off is begun anew.
    writeFileSync(join(dataDir, 'schema'), schemaFingerprint());
  }
  const stopTimers = startTimers(backend);
  const stop = async () => {
    stopTimers();
    await backend.close();
    rmSync(join(dataDir, 'pid'), { force: true });
    process.exit(0);
  };
  process.on('SIGINT', stop).on('SIGTERM', stop);
  if (options.dev) {
    spawn(process.execPath, [join(root, 'node_modules/expo/bin/cli'), 'start', '--web'], {
      cwd: root,
      stdio: 'inherit',
      env: {
        ...process.env,
        EXPO_OFFLINE: '1',
        EXPO_PUBLIC_BACKEND_URL: backend.url,
        EXPO_PUBLIC_ANON_KEY: backend.anonKey,
      },
    }).on('exit', stop);
  } else {
    console.log(`\n  ${backend.url}\n`);
    for (const { email, about } of DEMO_LOGINS) console.log(`  ${email.padEnd(26)} ${about}`);
    console.log(`  mot de passe : ${DEMO_PASSWORD}`);
    console.log(`  codes reçus  : ${backend.url}/outbox\n`);
  }
}

async function main(): Promise<void> {
  if (!options.dev) await buildWeb();
  if (!options.build) return start();
  const { reportFirstVisit } = await import('./first-visit.ts');
  await reportFirstVisit();
}

main().catch((error) => {
  const isTaken = error.code === 'EADDRINUSE';
  console.error(isTaken ? `Port ${options.port} is taken: npm start -- --port 8101` : error);
  process.exit(1);
});
