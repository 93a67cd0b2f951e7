import { createHash } from 'node:crypto';
import { expect, test } from 'vitest';
import { clientOf } from '../../tests/backend.ts';
import { googleFlow } from './google.fixture.ts';
import { googleIdToken } from './google-stand-in.ts';
import { PASSWORD, startWithPeople } from './people.fixture.ts';

const CLIENT = 'local-google-client';

const people = await startWithPeople();

const { pkceClient, passGoogle, start } = googleFlow(people.backend);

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
