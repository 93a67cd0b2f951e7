import { existsSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import { WebSocket } from 'ws';
import type { Handler } from '../../supabase/functions/_shared/env.ts';
import { json, type Service } from '../backend.ts';
import { localEnv } from './env.ts';

// The hosted runtime has one, and the official client won't start without.
globalThis.WebSocket ??= WebSocket as never;

/**
 * Runs the functions of a project folder, each loaded when it is first called. Nothing here asks who calls:
 * the functions do.
 */
export function functionsOf(project: string): Service {
  return async (request, backend) => {
    const name = new URL(request.url).pathname.split('/')[3] ?? '';
    const file = join(project, 'functions', name, 'handler.ts');
    if (!/^[a-z][a-z0-9-]*$/.test(name) || !existsSync(file)) {
      return json({ code: 'NOT_FOUND', message: 'Requested function was not found' }, 404);
    }
    try {
      const { handler } = (await import(pathToFileURL(file).href)) as { handler: Handler };
      return await handler(request, localEnv(backend));
    } catch (error) {
      console.error(`Function ${name}:`, error);
      return json({ code: 'WORKER_ERROR', message: 'Function exited due to an error' }, 500);
    }
  };
}

const PROJECT = join(dirname(fileURLToPath(import.meta.url)), '..', '..', 'supabase');

export const handleFunctions = functionsOf(PROJECT);
