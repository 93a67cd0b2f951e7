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

/** A secret of the project. Pasted ones bring blanks along, and a site's address its slash. */
const setting = (name: string): string | undefined =>
  Deno.env
    .get(name)
    ?.trim()
    .replace(/^(https:\/\/[^/]+)\/+$/, '$1') || undefined;

function secret(name: string): string {
  const value = setting(name);
  if (!value) throw new Error(`${name} is not set`);
  return value;
}

/** The project's keys by name, that in use first; the token that came before them, where it has none. */
function keys(names: string, former: string): [string, ...string[]] {
  const { default: first, ...others } = JSON.parse(setting(names) ?? '{}');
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
    setting,
    ai: providersOf(setting),
    web: guardedWeb({ resolve, fetch }),
    aggregator: saspay(setting),
    push: expoPush(setting),
    mail: httpMail(setting),
    identity: didit(setting),
    brandName: setting('BRAND_NAME') ?? 'Orvelle',
    webOrigin: setting('WEB_ORIGIN'),
    unsubscribeSecret: setting('UNSUBSCRIBE_SECRET'),
  };
  Deno.serve((request) => handler(request, env));
}
