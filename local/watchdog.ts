import { Worker } from 'node:worker_threads';

const MOST_SECONDS = 60;

const WATCH = `
  const { parentPort } = require('node:worker_threads');
  let silent = 0;
  parentPort.on('message', () => { silent = 0; });
  setInterval(() => {
    silent += 1;
    if (silent < ${MOST_SECONDS}) return;
    require('node:fs').writeSync(2, 'A statement has held the database for ${MOST_SECONDS} seconds: starting again.\\n');
    process.kill(process.pid, 'SIGKILL');
  }, 1000);`;

/**
 * The database runs in this process's one thread and can't be interrupted, so a statement without
 * end would hold up everybody for good. This ends the process then; `npm start` begins it again,
 * and nothing that was acknowledged is lost.
 */
export function watchForHangs(): void {
  const watcher = new Worker(WATCH, { eval: true });
  watcher.unref();
  setInterval(() => watcher.postMessage('well'), 1000).unref();
}
