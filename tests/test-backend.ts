import { afterAll } from 'vitest';
import type { RunningBackend, StartOptions } from '../local/server.ts';
import { startTestBackend } from './backend.ts';

/** The backend of a test file, called at its top: it is closed after the last test. */
export async function testBackend(options?: StartOptions): Promise<RunningBackend> {
  const backend = await startTestBackend(options);
  afterAll(() => backend.close());
  return backend;
}
