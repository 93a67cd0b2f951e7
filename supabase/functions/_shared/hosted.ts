import { providersOf } from './ai/providers.ts';
import type { Env, Handler } from './env.ts';
import { saspay } from './payments/saspay.ts';

declare const Deno: {
  env: { get(name: string): string | undefined };
  serve(handler: (request: Request) => Promise<Response>): void;
};

function secret(name: string): string {
  const value = Deno.env.get(name);
  if (!value) throw new Error(`${name} is not set`);
  return value;
}

/** Serves a function on the hosted runtime. */
export function serve(handler: Handler): void {
  const env: Env = {
    url: secret('SUPABASE_URL'),
    anonKey: secret('SUPABASE_ANON_KEY'),
    serviceKey: secret('SUPABASE_SERVICE_ROLE_KEY'),
    ai: providersOf((name) => Deno.env.get(name)),
    aggregator: saspay((name) => Deno.env.get(name)),
  };
  Deno.serve((request) => handler(request, env));
}
