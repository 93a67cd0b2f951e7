import { expect, test } from 'vitest';
import { clientOf } from '../../tests/backend.ts';
import { PASSWORD, startWithPeople } from './people.fixture.ts';

const people = await startWithPeople();

test('an account is made, confirmed by its code, and signed in to', async () => {
  const email = people.newEmail();
  const { auth } = clientOf(people.backend);
  const data = { terms_accepted: true, declared_phone: '+2250700000000' };
  const typed = ` ${email.toUpperCase()}`;
  const made = await auth.signUp({ email: typed, password: PASSWORD, options: { data } });
  expect(made).toMatchObject({ error: null, data: { session: null, user: { email } } });
  const early = await auth.signInWithPassword({ email, password: PASSWORD });
  expect(early.error).toMatchObject({
    message: 'Email not confirmed',
    code: 'email_not_confirmed',
  });

  const code = { email, token: people.codeTo(email), type: 'signup' } as const;
  const confirmed = await auth.verifyOtp(code);
  expect(confirmed.data.user).toMatchObject({ email, user_metadata: data });
  expect((await auth.verifyOtp(code)).error?.code).toBe('otp_expired');

  const wrong = await auth.signInWithPassword({ email, password: 'autrechose1' });
  expect(wrong.error?.message).toBe('Invalid login credentials');
  const { data: signedIn } = await auth.signInWithPassword({ email, password: PASSWORD });
  const { data: claims } = await auth.getClaims();
  expect(claims?.claims).toMatchObject({
    sub: signedIn.user!.id,
    email,
    aal: 'aal1',
    amr: [{ method: 'password', timestamp: expect.any(Number) }],
    session_id: expect.any(String),
  });
});

test('signing up again tells nothing of an account and changes nothing in it', async () => {
  const { email, id } = await people.signUp();
  const sent = people.backend.outbox.messages.length;
  const { data, error } = await clientOf(people.backend).auth.signUp({
    email,
    password: 'autrechose1',
  });
  expect(error).toBeNull();
  expect(data.user).toMatchObject({ email, identities: [] });
  expect(data.user!.id).not.toBe(id);
  expect(people.backend.outbox.messages).toHaveLength(sent);
  await people.signIn(email);
});

test.each([
  ['a1b2c3', 'length'],
  ['que des lettres', 'characters'],
  [`${'é'.repeat(40)}1`, 'length'],
])('the password "%s" is refused as weak', async (password, reason) => {
  const { error } = await clientOf(people.backend).auth.signUp({
    email: people.newEmail(),
    password,
  });
  expect(error).toMatchObject({ name: 'AuthWeakPasswordError', reasons: [reason] });
  expect(error?.message).toContain('Password should');
});

test('the project’s own rules refuse a sign-up with their text', async () => {
  const { error } = await clientOf(people.backend).auth.signUp({
    email: 'someone@yopmail.com',
    password: PASSWORD,
  });
  expect(error?.message).toMatch(/^ERR-SIGNUP-001/);
});

test('ten wrong passwords close an account for a while', async () => {
  const { email } = await people.signUp();
  const { auth } = clientOf(people.backend);
  for (let tries = 0; tries < 10; tries++) {
    const { error } = await auth.signInWithPassword({ email, password: `faux${tries}` });
    expect(error?.message).toBe('Invalid login credentials');
  }
  // As the hosted service does whenever a session is renewed.
  await people.backend.db.query('update auth.users set last_sign_in_at = last_sign_in_at');
  const { error } = await auth.signInWithPassword({ email, password: PASSWORD });
  expect(error?.message).toContain('ERR-AUTH-020');
  await people.backend.db.query(
    `update private.sign_in_attempts set last_at = last_at - interval '15 minutes'`,
  );
  await people.signIn(email);
});

test('a bot check is asked for when it is on, and serves once', async () => {
  const { backend } = people;
  const { email } = await people.signUp();
  const { auth } = clientOf(backend);
  const signIn = (captchaToken?: string) =>
    auth.signInWithPassword({ email, password: PASSWORD, options: { captchaToken } });
  const address = `${backend.url}/auth/v1/stand-in/bot-check/token`;
  backend.settings.auth.captcha = true;
  try {
    expect((await signIn()).error?.message).toContain('captcha protection: request disallowed');
    const { token } = await (await fetch(address, { method: 'POST' })).json();
    expect((await signIn(token)).error).toBeNull();
    expect((await signIn(token)).error?.code).toBe('captcha_failed');
  } finally {
    backend.settings.auth.captcha = false;
  }
});

test('requests that make no sense get an answer, not a failure', async () => {
  const { backend } = people;
  const ask = async (path: string, body: string, method = 'POST') => {
    const reply = await fetch(`${backend.url}/auth/v1/${path}`, {
      method,
      body: body || undefined,
    });
    return [reply.status, (await reply.json()).error_code];
  };
  expect(await ask('signup', '{')).toEqual([400, 'bad_json']);
  expect(await ask('signup', '[]')).toEqual([400, 'validation_failed']);
  expect(await ask('signup', '{"email":{"a":1},"password":7}')).toEqual([400, 'validation_failed']);
  expect(await ask('signup', '{"email":"a@b","password":"x"}')).toEqual([400, 'validation_failed']);
  expect(await ask('signup', '{"email":"nul\\u0000@example.com","password":"x"}')).toEqual([
    422,
    'weak_password',
  ]);
  expect(await ask('token?grant_type=nothing', '{}')).toEqual([400, 'validation_failed']);
  expect(await ask('token?grant_type=constructor', '{}')).toEqual([400, 'validation_failed']);
  expect(await ask('callback?code=%00&state=%00', '', 'GET')).toEqual([400, 'validation_failed']);
  expect(await ask('token?grant_type=refresh_token', '{"refresh_token":"1-x"}')).toEqual([
    400,
    'refresh_token_not_found',
  ]);
  expect(await ask('user', '{"password":"x"}', 'PUT')).toEqual([401, 'no_authorization']);
  expect(await ask('factors/none/verify', '{}')).toEqual([404, 'not_found']);
});
