import { expect, test } from 'vitest';
import { clientOf } from '../../tests/backend.ts';
import { PASSWORD, startWithPeople } from './people.fixture.ts';

const people = await startWithPeople();

const wrongCode = (code: string) => String((Number(code) + 1) % 1_000_000).padStart(6, '0');

test('a sign-in code reaches a known address, and makes an account only when it may', async () => {
  const { email } = await people.signUp();
  const { auth } = clientOf(people.backend);
  const known = await auth.signInWithOtp({ email, options: { shouldCreateUser: false } });
  expect(known.error).toBeNull();
  const reply = await auth.verifyOtp({ email, token: people.codeTo(email), type: 'email' });
  expect(reply.data.session?.user.email).toBe(email);

  const stranger = people.newEmail();
  const refused = await auth.signInWithOtp({
    email: stranger,
    options: { shouldCreateUser: false },
  });
  expect(refused.error).toMatchObject({ status: 422, code: 'otp_disabled' });
  expect((await auth.signInWithOtp({ email: stranger })).error).toBeNull();
  const token = people.codeTo(stranger);
  expect((await auth.verifyOtp({ email: stranger, token, type: 'email' })).error).toBeNull();
});

test('a phone number alone makes no account, and gets no text message', async () => {
  const phone = '+2250701020304';
  const { auth } = clientOf(people.backend);
  expect((await auth.signInWithOtp({ phone })).error?.message).toContain('adresse e-mail');
  expect((await auth.signUp({ phone, password: PASSWORD })).error).toBeTruthy();
  expect(people.backend.outbox.last(phone)).toBeUndefined();
});

test('a code dies of age, and rests for a minute after five wrong tries', async () => {
  const { email } = await people.signUp();
  const { auth } = clientOf(people.backend);
  const verify = async (token: string) =>
    (await auth.verifyOtp({ email, token, type: 'recovery' })).error?.code ?? 'ok';

  await auth.resetPasswordForEmail(email);
  const old = people.codeTo(email);
  people.backend.advance(3601_000);
  expect(await verify(old)).toBe('otp_expired');

  await auth.resetPasswordForEmail(email);
  const tried = people.codeTo(email);
  for (let tries = 0; tries < 5; tries++)
    expect(await verify(wrongCode(tried))).toBe('otp_expired');
  expect(await verify(tried)).toBe('otp_expired');
  people.backend.advance(60_000);
  expect(await verify(tried)).toBe('ok');

  await auth.resetPasswordForEmail(email);
  const good = people.codeTo(email);
  expect(await verify(wrongCode(good))).toBe('otp_expired');
  expect(await verify(good)).toBe('ok');
});

test('a second code has to wait a minute, and a recovery does not hold up a sign-up', async () => {
  const email = people.newEmail();
  const { auth } = clientOf(people.backend);
  expect((await auth.resetPasswordForEmail(email)).error).toBeNull();
  expect(people.backend.outbox.last(email)).toBeUndefined();
  expect((await auth.signUp({ email, password: PASSWORD })).error).toBeNull();
  const first = people.codeTo(email);

  people.backend.advance(20_000);
  const { error } = await auth.resend({ type: 'signup', email });
  expect(error).toMatchObject({ status: 429, code: 'over_email_send_rate_limit' });
  expect(error?.message).toMatch(/you can only request this after [1-4]\d seconds/);
  people.backend.advance(40_000);
  expect((await auth.resend({ type: 'signup', email })).error).toBeNull();
  expect((await auth.verifyOtp({ email, token: first, type: 'signup' })).error).toBeTruthy();
  const token = people.codeTo(email);
  expect((await auth.verifyOtp({ email, token, type: 'signup' })).error).toBeNull();
});

test('the whole service’s limit refuses a sign-up and leaves no account behind', async () => {
  const email = people.newEmail();
  const { auth } = clientOf(people.backend);
  people.backend.settings.auth.messagesPerHour = 0;
  const { error } = await auth.signUp({ email, password: PASSWORD });
  people.backend.settings.auth.messagesPerHour = Number.POSITIVE_INFINITY;
  expect(error?.message).toBe('email rate limit exceeded');
  expect((await auth.signUp({ email, password: PASSWORD })).error).toBeNull();
});
