import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { startWithPeople } from '../../local/auth/people.fixture.ts';

let people: Awaited<ReturnType<typeof startWithPeople>>;
beforeAll(async () => {
  people = await startWithPeople();
});
afterAll(() => people.backend.close());

const query = async (sql: string, id: string) => (await people.backend.db.query(sql, [id])).rows;

/** Somebody past their sign-up. */
async function member() {
  const person = await people.signUp();
  await query(`update accounts set status = 'ACTIVE' where id = $1`, person.id);
  return person;
}

it('a new address or number is only taken from who has just signed in', async () => {
  const { client, id } = await member();
  const change = async () => [
    (await client.auth.updateUser({ email: people.newEmail() })).error,
    (await client.auth.updateUser({ phone: '+242069000002' })).error,
  ];
  await query(
    `update auth.users set last_sign_in_at = now() - interval '1 hour' where id = $1`,
    id,
  );
  // The service prints what the database refuses.
  vi.spyOn(console, 'error').mockReturnValue();
  expect(await change()).toEqual([expect.anything(), expect.anything()]);
  vi.restoreAllMocks();
  await query('update auth.users set last_sign_in_at = now() where id = $1', id);
  expect(await change()).toEqual([null, null]);
});

it('whoever has the account hears of changes to how it is reached', async () => {
  const { client, id } = await member();
  const phone = '+242069000003';
  await client.auth.updateUser({ phone });
  await client.auth.verifyOtp({ phone, token: people.codeTo(phone), type: 'phone_change' });
  const email = people.newEmail();
  await client.auth.updateUser({ email });
  await client.auth.verifyOtp({ email, token: people.codeTo(email), type: 'email_change' });
  await client.auth.updateUser({ password: 'nouveaumot2' });
  expect(
    await query('select type from notifications where account_id = $1 order by type', id),
  ).toEqual([
    { type: 'ACCOUNT_EMAIL_CHANGED' },
    { type: 'ACCOUNT_PASSWORD_CHANGED' },
    { type: 'ACCOUNT_PHONE_CHANGED' },
  ]);
});

it('a forgotten device asks for a code at the next sign-in, and nobody escapes a sanction by it', async () => {
  const { client, id } = await member();
  const status = async () => (await query('select status from accounts where id = $1', id))[0];
  const forget = () => client.rpc('request_device_reverification');
  expect((await forget()).error).toBeNull();
  expect((await forget()).error).toBeNull();
  expect(await status()).toEqual({ status: 'DEVICE_REVERIFICATION_REQUIRED' });
  await query(`update accounts set status = 'SUSPENDED' where id = $1`, id);
  expect((await forget()).error?.message).toContain('ERR-SUPPORT-001');
  expect(await status()).toEqual({ status: 'SUSPENDED' });
});
