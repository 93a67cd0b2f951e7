/*
 * Runs local/main.ts through keepRunning with the arguments of the command line, once generate.mjs
 * has run.
 */
import { join } from 'node:path';
import { keepRunning } from '../local/keep-running.mjs';
import './generate.mjs';

keepRunning(join(import.meta.dirname, '../local/main.ts'), process.argv.slice(2));
