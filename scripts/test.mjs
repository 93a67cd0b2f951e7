// Type check, lint and every test; the last line has the totals.
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { installBrowser, installPackages, run } from './prepare.mjs';

installPackages();
const CHROMIUM = installBrowser();
await import('./generate.mjs');

const folder = mkdtempSync(join(tmpdir(), 'results-'));
const report = join(folder, 'tests.json');
const checks = [
  run('tsc', ['--noEmit']),
  run('biome', ['check', '--error-on-warnings', '.']),
  run('vitest', ['run', '--reporter=default', '--reporter=json', `--outputFile.json=${report}`], {
    CHROMIUM,
  }),
];

let passed = checks.filter(Boolean).length;
let failed = checks.length - passed;
try {
  const results = JSON.parse(readFileSync(report, 'utf8'));
  passed += results.numPassedTests;
  failed += results.numFailedTests;
} catch {
  console.error('The tests ended without a report.');
  failed += 1;
}
rmSync(folder, { recursive: true });
console.log(`\n${passed} passed, ${failed} failed`);
process.exit(failed > 0 ? 1 : 0);
