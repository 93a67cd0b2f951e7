import { spawn } from 'node:child_process';
import { join } from 'node:path';
import './generate.mjs';

const tsx = join(import.meta.dirname, '../node_modules/tsx/dist/cli.mjs');
const main = join(import.meta.dirname, '../local/main.ts');
const KILLED = 128 + 9;
let system;

function start(options) {
  system = spawn(process.execPath, [tsx, main, ...options], { stdio: 'inherit' });
  system.on('exit', (code) => {
    // It ends itself so when its database hangs or dies.
    if (code === KILLED) start(options.filter((option) => option !== '--fresh'));
    else process.exit(code ?? 1);
  });
}

for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => system.kill(signal));
start(process.argv.slice(2));
