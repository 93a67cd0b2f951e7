// Refuses a build for other people's devices that would not find its backend there.
import { join } from 'node:path';
import { installPackages } from './prepare.mjs';

installPackages();
const { parseProjectEnv } = await import('@expo/env');
const root = join(import.meta.dirname, '..');
const settings = {
  ...parseProjectEnv(root, { mode: 'production', silent: true }).env,
  ...process.env,
};

const REQUIRED = ['EXPO_PUBLIC_BACKEND_URL', 'EXPO_PUBLIC_ANON_KEY', 'EXPO_PUBLIC_WEB_ORIGIN'];
const missing = REQUIRED.filter((name) => !settings[name]?.trim());
if (missing.length > 0) {
  console.error(
    `A release needs these settings, in .env or the environment: ${missing.join(', ')}`,
  );
  process.exit(1);
}
