import { createHash } from 'node:crypto';
import { createClient } from '@supabase/supabase-js';
import { expect, test } from 'vitest';
import WebSocket from 'ws';
import { withoutKeyAsToken } from '../../src/core/network/api-key.ts';
import { clientOf } from '../../tests/backend.ts';
import { googleIdToken } from './google-stand-in.ts';
import { PASSWORD, startWithPeople } from './people.fixture.ts';

const CLIENT = 'local-google-client';
const RETURN = 'dedevav://auth-callback';

const people = await startWithPeople();

const pkceClient = () =>
  createClient(people.backend.url, people.backend.anonKey, {
    auth: { flowType: 'pkce', autoRefreshToken: false, detectSessionInUrl: false },
    global: { fetch: withoutKeyAsToken(fetch) },
    realtime: { transport: WebSocket as never },
  });

/** Follows the redirects from the app to Google's page, chooses there, and comes back. */
async function passGoogle(url: string, choice: Record<string, string>): Promise<URL> {
  const step = async (address: string, init: RequestInit = {}) =>
    (await fetch(address, { redirect: 'manual', ...init })).headers.get('location')!;
  const page = await step(url);
  expect(await (await fetch(page)).text()).toContain('Choisis un compte');
  const back = await step(page, { method: 'POST', body: new URLSearchParams(choice) });
  return new URL(await step(back));
}

const start = async (client: ReturnType<typeof pkceClient>, redirectTo = RETURN) =>
  (
    await client.auth.signInWithOAuth({
      provider: 'google',
      options: { redirectTo, skipBrowserRedirect: true, queryParams: { prompt: 'select_account' } },
    })
  ).data.url!;

test('a sign-in by redirect ends in a session for the app that began it', async () => {
  const client = pkceClient();
  const back = await passGoogle(await start(client), { email: 'awa@example.com', name: 'Awa' });
  expect(back.href).toMatch(/^dedevav:\/\/auth-callback\?code=/);
  const code = back.searchParams.get('code')!;
  const { data } = await client.auth.exchangeCodeForSession(code);
  expect(data.user).toMatchObject({
    email: 'awa@example.com',
    user_metadata: { full_name: 'Awa' },
    app_metadata: { provider: 'google' },
  });

  const thief = pkceClient();
  const next = await passGoogle(await start(client), { email: 'awa@example.com' });
  await start(thief);
  const stolen = await thief.auth.exchangeCodeForSession(next.searchParams.get('code')!);
  expect(stolen.error?.code).toBe('bad_code_verifier');
});

test('a refusal comes back as an error, and a foreign address is never returned to', async () => {
  const client = pkceClient();
  const refused = await passGoogle(await start(client), {});
  expect(refused.searchParams.get('error')).toBe('access_denied');
  const barred = await passGoogle(await start(client), { email: 'x@yopmail.com' });
  expect(barred.searchParams.get('error_description')).toMatch(/^ERR-SIGNUP-001/);
  const elsewhere = await start(client, 'https://evil.example/auth-callback');
  const back = await passGoogle(elsewhere, { email: 'awa@example.com' });
  expect(back.origin).toBe(people.backend.url);
});

test('an ID token is taken only from Google, for this app, and with its nonce', async () => {
  const { auth } = clientOf(people.backend);
  const account = { email: 'mariam@example.com', name: 'Mariam' };
  const nonce = 'a'.repeat(64);
  const hashed = createHash('sha256').update(nonce).digest('hex');
  const now = people.backend.now();
  const token = googleIdToken(account, CLIENT, now, hashed);
  const signIn = async (given: string, raw?: string) => {
    const reply = await auth.signInWithIdToken({ provider: 'google', token: given, nonce: raw });
    return reply.error?.message ?? reply.data.user?.email;
  };
  expect(await signIn(token, 'b'.repeat(64))).toBe('Nonces mismatch');
  expect(await signIn(token)).toContain('should either both exist or not');
  expect(await signIn(googleIdToken(account, 'other', now))).toContain('Unacceptable audience');
  expect(await signIn(googleIdToken(account, CLIENT, now - 3601_000))).toBe('Bad ID token');
  expect(await signIn(`${token.slice(0, -4)}AAAA`, nonce)).toBe('Bad ID token');
  expect(await signIn('a.b.c')).toBe('Bad ID token');
  expect(await signIn(token, nonce)).toBe(account.email);
});

test('Google’s word on an address takes it from whoever never confirmed it', async () => {
  const email = people.newEmail();
  const { auth } = clientOf(people.backend);
  await auth.signUp({ email, password: PASSWORD });
  const token = googleIdToken({ email, name: 'Fatou' }, CLIENT, people.backend.now());
  expect((await auth.signInWithIdToken({ provider: 'google', token })).error).toBeNull();
  await expect(people.signIn(email)).rejects.toThrow('Invalid login credentials');

  const confirmed = await people.signUp();
  const linked = googleIdToken(
    { email: confirmed.email, name: 'Aya' },
    CLIENT,
    people.backend.now(),
  );
  const { data } = await auth.signInWithIdToken({ provider: 'google', token: linked });
  expect(data.user).toMatchObject({
    id: confirmed.id,
    app_metadata: { providers: ['email', 'google'] },
  });
  await people.signIn(confirmed.email);
});
