import { existsSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import { WebSocket } from 'ws';
import type { Handler } from '../../supabase/functions/_shared/env.ts';
import { json, type Service } from '../backend.ts';
import { callerOf, TokenError } from '../tokens.ts';
import { localEnv } from './env.ts';

// The hosted runtime has one, and the official client won't start without.
globalThis.WebSocket ??= WebSocket as never;

/** Does the project's `config.toml` open this function to callers without a login? */
function isOpen(project: string, name: string): boolean {
  const config = join(project, 'config.toml');
  if (!existsSync(config)) return false;
  const [, section = ''] = readFileSync(config, 'utf8').split(`[functions.${name}]`);
  return /^\s*verify_jwt\s*=\s*false/m.test(section.split(/^\[/m)[0]!);
}

/** Runs the functions of a project folder, each loaded when it is first called. */
export function functionsOf(project: string): Service {
  return async (request, backend) => {
    const name = new URL(request.url).pathname.split('/')[3] ?? '';
    const file = join(project, 'functions', name, 'handler.ts');
    if (!/^[a-z][a-z0-9-]*$/.test(name) || !existsSync(file)) {
      return json({ code: 'NOT_FOUND', message: 'Requested function was not found' }, 404);
    }
    if (request.method !== 'OPTIONS' && !isOpen(project, name)) {
      if (!request.headers.has('authorization')) {
        return json({ code: 401, message: 'Missing authorization header' }, 401);
      }
      try {
        callerOf(request, backend.jwtSecret, backend.now());
      } catch (error) {
        if (!(error instanceof TokenError)) throw error;
        return json({ code: 401, message: 'Invalid JWT' }, 401);
      }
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
