import { providersOf } from './ai/providers.ts';
import type { Env, Handler } from './env.ts';
import { didit } from './identity/didit.ts';
import { httpMail } from './mail/http.ts';
import { saspay } from './payments/saspay.ts';
import { expoPush } from './push/expo.ts';
import { guardedWeb } from './web.ts';

declare const Deno: {
  env: { get(name: string): string | undefined };
  serve(handler: (request: Request) => Promise<Response>): void;
  resolveDns(host: string, type: 'A' | 'AAAA'): Promise<string[]>;
};

function secret(name: string): string {
  const value = Deno.env.get(name);
  if (!value) throw new Error(`${name} is not set`);
  return value;
}

/** The project's keys by name, that in use first; the token that came before them, where it has none. */
function keys(names: string, former: string): [string, ...string[]] {
  const { default: first, ...others } = JSON.parse(Deno.env.get(names) || '{}');
  const [key, ...more] = [first, ...Object.values<string>(others)].filter(Boolean);
  return key ? [key, ...more] : [secret(former)];
}

async function resolve(host: string): Promise<string[]> {
  const found = await Promise.allSettled([
    Deno.resolveDns(host, 'A'),
    Deno.resolveDns(host, 'AAAA'),
  ]);
  return found.flatMap((reply) => (reply.status === 'fulfilled' ? reply.value : []));
}

/** Serves a function on the hosted runtime. */
export function serve(handler: Handler): void {
  const env: Env = {
    url: secret('SUPABASE_URL'),
    anonKey: keys('SUPABASE_PUBLISHABLE_KEYS', 'SUPABASE_ANON_KEY')[0],
    serviceKeys: keys('SUPABASE_SECRET_KEYS', 'SUPABASE_SERVICE_ROLE_KEY'),
    ai: providersOf((name) => Deno.env.get(name)),
    web: guardedWeb({ resolve, fetch }),
    aggregator: saspay((name) => Deno.env.get(name)),
    push: expoPush((name) => Deno.env.get(name)),
    mail: httpMail((name) => Deno.env.get(name)),
    identity: didit((name) => Deno.env.get(name)),
    brandName: Deno.env.get('BRAND_NAME') ?? 'Orvelle',
    webOrigin: Deno.env.get('WEB_ORIGIN'),
    unsubscribeSecret: Deno.env.get('UNSUBSCRIBE_SECRET'),
  };
  Deno.serve((request) => handler(request, env));
}
