import { afterAll, beforeAll, expect, test } from 'vitest';
import { clientOf, startTestBackend } from '../../tests/backend.ts';
import type { RunningBackend } from '../server.ts';

const PASSWORD = 'motdepasse1';
let backend: RunningBackend;
let serial = 0;

beforeAll(async () => {
  backend = await startTestBackend();
});
afterAll(() => backend.close());

const newEmail = () => `person${++serial}@example.com`;
const codeTo = (address: string) => backend.outbox.last(address)!.code!;

async function signUp(email = newEmail()) {
  const client = clientOf(backend);
  expect((await client.auth.signUp({ email, password: PASSWORD })).error).toBeNull();
  const { data, error } = await client.auth.verifyOtp({
    email,
    token: codeTo(email),
    type: 'signup',
  });
  expect(error).toBeNull();
  return { client, email, id: data.user!.id, session: data.session! };
}

test('an account is made, confirmed by its code, and signed in to', async () => {
  const email = newEmail();
  const client = clientOf(backend);
  const data = { terms_accepted: true, declared_phone: '+2250700000000' };
  const signedUp = await client.auth.signUp({
    email: ` ${email.toUpperCase()}`,
    password: PASSWORD,
    options: { data },
  });
  expect(signedUp.data.session).toBeNull();
  const early = await client.auth.signInWithPassword({ email, password: PASSWORD });
  expect(early.error).toMatchObject({
    message: 'Email not confirmed',
    code: 'email_not_confirmed',
  });

  const token = codeTo(email);
  const confirmed = await client.auth.verifyOtp({ email, token, type: 'signup' });
  expect(confirmed.data.user).toMatchObject({ email, user_metadata: data });
  const again = await client.auth.verifyOtp({ email, token, type: 'signup' });
  expect(again.error?.code).toBe('otp_expired');

  const wrong = await client.auth.signInWithPassword({ email, password: 'autrechose1' });
  expect(wrong.error?.message).toBe('Invalid login credentials');
  const { data: signedIn } = await client.auth.signInWithPassword({ email, password: PASSWORD });
  const { data: claims } = await client.auth.getClaims();
  expect(claims?.claims).toMatchObject({
    sub: signedIn.user!.id,
    email,
    aal: 'aal1',
    amr: [{ method: 'password', timestamp: expect.any(Number) }],
    session_id: expect.any(String),
  });
});

test('a session that was ended can neither be refreshed nor read', async () => {
  const { email, session, client } = await signUp();
  const other = clientOf(backend);
  await other.auth.signInWithPassword({ email, password: PASSWORD });
  expect((await other.auth.signOut({ scope: 'others' })).error).toBeNull();
  expect((await other.auth.refreshSession()).error).toBeNull();
  const refreshed = await client.auth.refreshSession({ refresh_token: session.refresh_token });
  expect(refreshed.error?.code).toBe('refresh_token_not_found');
  const read = await clientOf(backend).auth.getUser(session.access_token);
  expect(read.error?.name).toBe('AuthSessionMissingError');
});
