// Type check, lint and every test; the last line has the totals.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import {
  installBrowser,
  installDatabaseClient,
  installOldBrowserParts,
  installPackages,
  installWebServer,
  run,
} from './prepare.mjs';

installPackages();
const CHROMIUM = installBrowser();
installOldBrowserParts();
installWebServer();
installDatabaseClient();
await import('./generate.mjs');

// Only the journeys need the web app, which takes a while to build. Should it fail, they say why.
const build = spawn(process.execPath, [join(import.meta.dirname, 'start.mjs'), '--build'], {
  stdio: 'ignore',
});
/**
 * Taken in the same turn as the spawn: an exit that came before anybody listened would leave the
 * await below waiting for good.
 */
const built = once(build, 'exit');

const folder = mkdtempSync(join(tmpdir(), 'results-'));
const totals = { passed: 0, failed: 0 };

function check(passed) {
  totals[passed ? 'passed' : 'failed'] += 1;
}

function runTests(project) {
  const report = join(folder, `${project}.json`);
  const reporters = ['--reporter=default', '--reporter=json', `--outputFile.json=${report}`];
  // The run counts as a check of its own beside its tests: 40 passed and 2 failed add 40 and 3, as
  // vitest then ends with an error. So a run that breaks outside any test still fails the whole.
  check(run('vitest', ['run', '--project', project, ...reporters], { CHROMIUM }));
  try {
    const results = JSON.parse(readFileSync(report, 'utf8'));
    totals.passed += results.numPassedTests;
    totals.failed += results.numFailedTests;
  } catch {
    console.error('The tests ended without a report.');
    totals.failed += 1;
  }
}

check(run('tsc', ['--noEmit']));
check(run('biome', ['check', '--error-on-warnings', '.']));
runTests('unit');
// The unit tests don't wait for the build, the journeys do. How it ended isn't looked at here.
await built;
runTests('journeys');

rmSync(folder, { recursive: true });
console.log(`\n${totals.passed} passed, ${totals.failed} failed`);
process.exit(totals.failed > 0 ? 1 : 0);
