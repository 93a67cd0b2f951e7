import { expect, test } from 'vitest';
import { clientOf } from '../../tests/backend.ts';
import { PASSWORD, startWithPeople } from './people.fixture.ts';

const NEW_PASSWORD = 'nouveaumot2';

const people = await startWithPeople();

test('a recovery code allows a new password, which ends the other sessions', async () => {
  const { email, session: old } = await people.signUp();
  const { auth } = clientOf(people.backend);
  await auth.resetPasswordForEmail(email);
  await auth.verifyOtp({ email, token: people.codeTo(email), type: 'recovery' });
  expect((await auth.updateUser({ password: PASSWORD })).error?.code).toBe('same_password');
  expect((await auth.updateUser({ password: NEW_PASSWORD })).error).toBeNull();
  await people.signIn(email, NEW_PASSWORD);
  await expect(people.signIn(email)).rejects.toThrow('Invalid login credentials');
  expect((await auth.getUser(old.access_token)).error?.name).toBe('AuthSessionMissingError');
});

test('without a fresh code the current password is needed for a new one', async () => {
  const { email } = await people.signUp();
  const { client } = await people.signIn(email);
  const change = async (current_password?: string) =>
    (await client.auth.updateUser({ password: NEW_PASSWORD, current_password })).error?.message;
  expect(await change()).toContain('Current password required');
  expect(await change('fauxmotdepasse1')).toContain('Current password required');
  expect(await change(PASSWORD)).toBeUndefined();
  await people.signIn(email, NEW_PASSWORD);
});

test('a code sent for the purpose stands in for the current password', async () => {
  const { email } = await people.signUp();
  const { client } = await people.signIn(email);
  await client.auth.reauthenticate();
  const change = (nonce: string) => client.auth.updateUser({ password: NEW_PASSWORD, nonce });
  expect((await change('00000')).error?.code).toBe('reauthentication_not_valid');
  expect((await change(people.codeTo(email))).error).toBeNull();
});

test('a new e-mail counts once its code is given', async () => {
  const { client, email } = await people.signUp();
  const next = people.newEmail();
  const taken = (await people.signUp()).email;
  expect((await client.auth.updateUser({ email: taken })).error?.code).toBe('email_exists');
  const { data } = await client.auth.updateUser({ email: next });
  expect(data.user).toMatchObject({ email, new_email: next });
  const reply = await client.auth.verifyOtp({
    email: next,
    token: people.codeTo(next),
    type: 'email_change',
  });
  expect(reply.data.session?.user).toMatchObject({ email: next });
  await people.signIn(next);
  await expect(people.signIn(email)).rejects.toThrow('Invalid login credentials');
});

test('a secure change of e-mail waits for both addresses', async () => {
  const { client, email } = await people.signUp();
  const next = people.newEmail();
  people.backend.settings.auth.secureEmailChange = true;
  await client.auth.updateUser({ email: next });
  people.backend.settings.auth.secureEmailChange = false;
  const verify = (address: string, token = people.codeTo(address)) =>
    client.auth.verifyOtp({ email: address, token, type: 'email_change' });
  const waiting = { error: null, data: { session: null } };
  expect(await verify(next)).toMatchObject(waiting);
  // A second code to the same address, or a spoilt one to the other, does not speak for the other.
  people.backend.advance(60_000);
  const good = people.codeTo(email);
  await client.auth.resend({ type: 'email_change', email: next });
  expect(await verify(next)).toMatchObject(waiting);
  expect((await verify(email, 'wrong')).error).toBeTruthy();
  expect((await verify(email, good)).data.user).toMatchObject({ email: next });
});

test('a new phone counts once its code is given', async () => {
  const { client } = await people.signUp();
  const phone = '+221770001122';
  expect((await client.auth.updateUser({ phone })).data.user).toMatchObject({ phone: '' });
  const token = people.codeTo(phone);
  const { data } = await client.auth.verifyOtp({ phone, token, type: 'phone_change' });
  expect(data.user).toMatchObject({ phone: '221770001122' });
});

test('the service key makes, lists, bans and deletes accounts; nobody else does', async () => {
  const { backend } = people;
  const { admin } = clientOf(backend, backend.serviceKey).auth;
  const email = people.newEmail();
  const made = await admin.createUser({ email, password: PASSWORD, email_confirm: true });
  const id = made.data.user!.id;
  const { client } = await people.signIn(email);
  expect((await client.auth.admin.listUsers()).error?.code).toBe('not_admin');
  const { data } = await admin.listUsers({ page: 1, perPage: 2 });
  expect(data.users.map((user) => user.id)).toContain(id);
  await admin.updateUserById(id, { ban_duration: '24h' });
  await expect(people.signIn(email)).rejects.toThrow('User is banned');
  expect((await admin.deleteUser(id)).error).toBeNull();
  expect((await admin.getUserById(id)).error?.code).toBe('user_not_found');
});
