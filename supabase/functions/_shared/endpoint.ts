/*
 * Makes an HTTP handler out of a body shape and a piece of work. The handler settles the method,
 * checks the body, runs the work with two database clients made for this request, and wraps the
 * result or the error in JSON. A `Refusal` thrown anywhere on the way reaches the app with its
 * message and status; other errors are logged and answered with a bare 500.
 */
import { createClient, type SupabaseClient } from '@supabase/supabase-js';
import type { z } from 'zod';
import type { Database } from '../../../src/core/database.gen.ts';
import { withoutKeyAsToken } from '../../../src/core/network/api-key.ts';
import type { Env, Handler } from './env.ts';
import { Refusal } from './errors.ts';

export interface Call {
  /** Acts as whoever calls, a person or our own timed work: row rules hold. */
  caller: SupabaseClient<Database>;
  /** Passes every row rule. */
  service: SupabaseClient<Database>;
  env: Env;
}

/**
 * Sent with errors as well, or a web page could not read them. A header that a browser client adds
 * has to be listed here, or the preflight fails.
 */
const CORS = {
  'access-control-allow-origin': '*',
  'access-control-allow-headers': 'authorization, x-client-info, apikey, content-type, x-region',
  'access-control-allow-methods': 'POST, OPTIONS',
};

const reply = (body: object, status = 200) => Response.json(body, { status, headers: CORS });

/**
 * Keeps no session: the client acts by the key and the authorization it is given here.
 */
function connect(url: string, key: string, authorization?: string | null) {
  return createClient<Database>(url, key, {
    auth: { persistSession: false, autoRefreshToken: false, detectSessionInUrl: false },
    global: {
      fetch: withoutKeyAsToken(fetch),
      headers: authorization ? { Authorization: authorization } : {},
    },
  });
}

async function readInput<Input>(request: Request, shape: z.ZodType<Input>): Promise<Input> {
  // A body that isn't JSON becomes `undefined` and is left to the shape to judge, instead of
  // ending as a 500.
  const body = await request.json().catch(() => undefined);
  const parsed = shape.safeParse(body);
  if (!parsed.success) throw new Refusal('ERR-REQUEST-001: demande mal formée');
  return parsed.data;
}

/** A function that takes a JSON body of the given shape and answers what `work` returns. */
export function endpoint<Input>(
  shape: z.ZodType<Input>,
  work: (input: Input, call: Call) => Promise<object>,
): Handler {
  return async (request, env) => {
    // A preflight has to be answered before the check for POST, which would turn it away.
    if (request.method === 'OPTIONS') return new Response(null, { status: 204, headers: CORS });
    if (request.method !== 'POST') {
      return reply({ ok: false, error: { message: 'Method not allowed' } }, 405);
    }
    try {
      const { headers } = request;
      // The input is awaited first, so a malformed body ends here before a client is made or
      // `work` starts.
      const result = await work(await readInput(request, shape), {
        // Nothing has checked who calls: whatever key and token came, the database judges them.
        caller: connect(
          env.url,
          headers.get('apikey') || env.anonKey,
          headers.get('authorization'),
        ),
        service: connect(env.url, env.serviceKeys[0]!),
        env,
      });
      return reply({ ok: true, ...result });
    } catch (error) {
      if (error instanceof Refusal) {
        const { message, status, details } = error;
        // `ERR-REQUEST-001: demande mal formée` gives `ERR-REQUEST-001`. Without a match the code
        // is undefined and drops out of the JSON.
        const code = message.match(/^ERR-[A-Z]+-\d+/)?.[0];
        // The details come first, so they can't replace `ok` or `error`.
        return reply({ ...details, ok: false, error: { code, message } }, status);
      }
      console.error(error);
      return reply({ ok: false, error: { message: 'Internal error' } }, 500);
    }
  };
}
