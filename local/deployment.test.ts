/*
 * Checks what `buildEnvironment` passes on with and without `--release`, undoing the changes to
 * environment, modules and arguments after each test.
 */
import { afterEach, expect, it, vi } from 'vitest';

afterEach(() => {
  vi.unstubAllEnvs();
  vi.resetModules();
  process.argv = process.argv.filter((option) => option !== '--release');
});

it('only a release is built with the settings of a deployment', async () => {
  vi.stubEnv('EXPO_PUBLIC_RELAY_URL', 'https://app.example.com/sb');
  const here = (await import('./deployment.ts')).buildEnvironment();
  expect(here.EXPO_PUBLIC_RELAY_URL).toBeUndefined();
  expect(here.PATH).toBe(process.env.PATH);
  // Or the bundler would read them from `.env`.
  expect(here.EXPO_NO_DOTENV).toBe('1');

  // Without this the second import would return the module already evaluated before `--release`
  // was among the arguments.
  vi.resetModules();
  process.argv.push('--release');
  const release = (await import('./deployment.ts')).buildEnvironment();
  expect(release.EXPO_PUBLIC_RELAY_URL).toBe('https://app.example.com/sb');
  expect(release.EXPO_NO_DOTENV).toBeUndefined();
  expect(release.EXPO_PUBLIC_DEMO).toBeUndefined();
});
