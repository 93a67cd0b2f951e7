import { Worker } from 'node:worker_threads';

const MOST_SECONDS = 60;

const WATCH = `
  const { parentPort } = require('node:worker_threads');
  let silent = 0;
  let companion;
  parentPort.on('message', (pid) => {
    silent = 0;
    companion = pid;
  });
  setInterval(() => {
    silent += 1;
    if (silent < ${MOST_SECONDS}) return;
    require('node:fs').writeSync(2, 'A statement has held the database for ${MOST_SECONDS} seconds: starting again.\\n');
    if (companion) process.kill(companion);
    process.kill(process.pid, 'SIGKILL');
  }, 1000);`;

/**
 * The database runs in this process's one thread and can't be interrupted, so a statement without
 * end would hold up everybody for good. This ends the process then; `npm start` begins it again,
 * and nothing that was acknowledged is lost. The companion, a process by its id, ends with it.
 */
export function watchForHangs(companion: () => number | undefined): void {
  const watcher = new Worker(WATCH, { eval: true });
  watcher.unref();
  setInterval(() => watcher.postMessage(companion()), 1000).unref();
}
