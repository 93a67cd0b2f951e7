// The whole system on this machine. Options: --fresh starts from the demo data again, --dev
// reloads the app as its source changes, --build only builds the web app and measures it (with --release
// for a deployment, by its settings), --port N listens elsewhere.
import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { createServer } from 'node:net';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';
import { DEMO_LOGINS, DEMO_PASSWORD, seedDemo } from '../supabase/seed/index.ts';
import type { Backend } from './backend.ts';
import { CannotStart, openDataFolder } from './data-folder.ts';
import { buildEnvironment } from './deployment.ts';
import { startBackend } from './server.ts';
import { webSite } from './site.ts';
import { startTimers } from './timers.ts';
import { watchForHangs } from './watchdog.ts';
import { buildWeb } from './web-build.ts';

const root = join(dirname(fileURLToPath(import.meta.url)), '..');
const dataDir = join(root, '.data');
const options = readOptions();

function readOptions() {
  try {
    return parseArgs({
      options: {
        fresh: { type: 'boolean', default: false },
        dev: { type: 'boolean', default: false },
        build: { type: 'boolean', default: false },
        release: { type: 'boolean', default: false },
        port: { type: 'string', default: process.env.PORT ?? '8100' },
      },
    }).values;
  } catch (error) {
    console.error((error as Error).message);
    console.error('Possible are --fresh, --dev, --build and --port N.');
    process.exit(1);
  }
}

/** Fails when somebody else listens there. */
async function tryPort(port: number): Promise<void> {
  const server = createServer().listen(port, '127.0.0.1');
  await once(server, 'listening');
  server.close();
  await once(server, 'close');
}

async function start(): Promise<void> {
  const { isNew, jwtSecret, markComplete } = openDataFolder(dataDir, options.fresh);
  // Before the build, which takes minutes the first time.
  await tryPort(Number(options.port));
  if (!options.dev) await buildWeb();
  let bundler: ChildProcess | undefined;
  process.on('exit', () => bundler?.kill());
  const backend = await startBackend({
    dataDir,
    jwtSecret,
    port: Number(options.port),
    site: options.dev ? undefined : webSite(),
    onDatabaseLost: () => {
      console.error('The database has died.');
      process.exit(1);
    },
  });
  if (isNew) {
    console.log('Filling in the demo…');
    await seedDemo(backend);
    markComplete();
  }
  const stopTimers = startTimers(backend);
  watchForHangs(() => bundler?.pid);
  let stopping = false;
  const stop = async () => {
    if (stopping) return;
    stopping = true;
    stopTimers();
    await backend.close().finally(() => process.exit(0));
  };
  process.on('SIGINT', stop).on('SIGTERM', stop);
  // `npm start` has ended without a word.
  process.on('disconnect', stop);
  // What nobody waits for, such as a forgotten promise of a server function, is no reason to end.
  process.on('unhandledRejection', (reason) => console.error(reason));
  process.send?.('up');
  if (!options.dev) console.log(`\n  ${backend.url}`);
  console.log();
  for (const { email, about } of DEMO_LOGINS) console.log(`  ${email.padEnd(26)} ${about}`);
  console.log(`  mot de passe : ${DEMO_PASSWORD}`);
  console.log(`  codes reçus  : ${backend.url}/outbox`);
  console.log(
    `  console      : ${backend.url}/dashboard, avec le code d’authentification de /outbox\n`,
  );
  if (options.dev) bundler = serveSource(backend).on('exit', stop);
}

/** The app straight from its source, reloaded as that changes. */
function serveSource({ url, anonKey }: Backend): ChildProcess {
  return spawn(process.execPath, [join(root, 'node_modules/expo/bin/cli'), 'start', '--web'], {
    cwd: root,
    stdio: 'inherit',
    env: {
      ...buildEnvironment(),
      EXPO_OFFLINE: '1',
      EXPO_PUBLIC_BACKEND_URL: url,
      EXPO_PUBLIC_ANON_KEY: anonKey,
      EXPO_PUBLIC_IMAGE_RESIZING: 'on',
    },
  });
}

async function main(): Promise<void> {
  if (!options.build) return start();
  await buildWeb();
  const { reportWeights } = await import('./first-visit.ts');
  await reportWeights();
}

main().catch((error) => {
  if (error instanceof CannotStart) console.error(error.message);
  else if (error.code === 'EADDRINUSE') {
    console.error(`Port ${options.port} is taken: npm start -- --port 8101`);
  } else if (error instanceof WebAssembly.RuntimeError) {
    console.error(
      `The database in ${dataDir} can't be opened. New demo data: npm start -- --fresh`,
    );
  } else {
    // An unwritable folder or a port that can't be: the message says it all.
    console.error(/^E[A-Z]/.test(error.code) ? error.message : error);
  }
  process.exit(1);
});
