import { join } from 'node:path';
import { parseProjectEnv } from '@expo/env';

/** `npm run release` builds for a deployment. All else runs on this machine, and uses none of its settings. */
export const isRelease = process.argv.includes('--release');

const root = join(import.meta.dirname, '..');

/** What the app is built with: for a release its settings, also those in `.env`. */
export function buildEnvironment(): NodeJS.ProcessEnv {
  if (isRelease) return { ...parseProjectEnv(root, { mode: 'production' }).env, ...process.env };
  const own = Object.entries(process.env).filter(([name]) => !name.startsWith('EXPO_PUBLIC_'));
  // The bundler would read `.env` by itself.
  const added = { EXPO_NO_DOTENV: '1', EXPO_PUBLIC_DEMO: 'on' };
  return { ...Object.fromEntries(own), ...added } as unknown as NodeJS.ProcessEnv;
}
