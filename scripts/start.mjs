import { installPackages, run } from './prepare.mjs';

installPackages();
process.exit(run('tsx', ['local/main.ts', ...process.argv.slice(2)]) ? 0 : 1);
