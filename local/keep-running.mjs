import { spawn } from 'node:child_process';
import { join } from 'node:path';

const STOP_SIGNALS = ['SIGINT', 'SIGTERM', 'SIGHUP'];
const MOST_FAILED_STARTS = 6;
const LONGEST_PAUSE = 15;
const GOOD_RUN = 60_000;

/**
 * Runs a module in a process of its own, and again when it crashes: at once the first time, then after longer
 * and longer pauses. The module says by a message that it is up.
 */
export function keepRunning(module, options) {
  let running;
  let crashes = 0;
  let failedStarts = 0;
  let stopping = false;

  function start(options) {
    const began = Date.now();
    let isUp = false;
    running = spawn(process.execPath, ['--import', 'tsx', module, ...options], {
      cwd: join(import.meta.dirname, '..'),
      stdio: ['inherit', 'inherit', 'inherit', 'ipc'],
    });
    running.on('message', () => {
      isUp = true;
    });
    running.on('exit', (code, signal) => {
      // Before it is up, it ends by itself only when it can't start, and has said why.
      const isCrash = signal ? !STOP_SIGNALS.includes(signal) : isUp && code !== 0;
      if (stopping || !isCrash) process.exit(code ?? 1);
      if (Date.now() - began > GOOD_RUN) crashes = 0;
      crashes += 1;
      // Once up it has served people, whatever ended it.
      failedStarts = isUp ? 0 : failedStarts + 1;
      if (failedStarts === MOST_FAILED_STARTS) {
        console.error(`The system has crashed ${failedStarts} times at its start: giving up.`);
        process.exit(1);
      }
      const pause = Math.min(2 ** (crashes - 1) - 1, LONGEST_PAUSE);
      console.error(
        `The system has crashed (${signal ?? code}): starting again${pause ? ` in ${pause} s` : ''}.`,
      );
      const rest = options.filter((option) => option !== '--fresh');
      setTimeout(() => start(rest), pause * 1000);
    });
  }

  for (const signal of STOP_SIGNALS) {
    process.on(signal, () => {
      stopping = true;
      // Between two runs there is nothing to stop.
      if (!running.kill()) process.exit(1);
      // A long statement keeps it from listening. What was acknowledged outlives this, too.
      setTimeout(() => running.kill('SIGKILL'), 5000);
    });
  }
  start(options);
}
