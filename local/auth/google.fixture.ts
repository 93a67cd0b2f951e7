import { createClient } from '@supabase/supabase-js';
import WebSocket from 'ws';
import { withoutKeyAsToken } from '../../src/core/network/api-key.ts';
import type { RunningBackend } from '../server.ts';

const RETURN = 'dedevav://auth-callback';

/** "Continuer avec Google" by redirect, as the app and a browser go through it. */
export function googleFlow(backend: Pick<RunningBackend, 'url' | 'anonKey'>) {
  const pkceClient = () =>
    createClient(backend.url, backend.anonKey, {
      auth: { flowType: 'pkce', autoRefreshToken: false, detectSessionInUrl: false },
      global: { fetch: withoutKeyAsToken(fetch) },
      realtime: { transport: WebSocket as never },
    });

  /** Follows the redirects from the app to Google's page, chooses there, and comes back. */
  async function passGoogle(url: string, choice: Record<string, string>): Promise<URL> {
    const step = async (address: string, init: RequestInit = {}) =>
      (await fetch(address, { redirect: 'manual', ...init })).headers.get('location')!;
    const page = await step(url);
    const shown = await (await fetch(page)).text();
    if (!shown.includes('Choisis un compte')) throw new Error(`not Google's page: ${shown}`);
    const back = await step(page, { method: 'POST', body: new URLSearchParams(choice) });
    return new URL(await step(back));
  }

  const start = async (client: ReturnType<typeof pkceClient>, redirectTo = RETURN) =>
    (
      await client.auth.signInWithOAuth({
        provider: 'google',
        options: {
          redirectTo,
          skipBrowserRedirect: true,
          queryParams: { prompt: 'select_account' },
        },
      })
    ).data.url!;

  return { pkceClient, passGoogle, start };
}
