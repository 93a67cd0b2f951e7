import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { PASSWORD, startWithPeople } from '../../local/auth/people.fixture.ts';
import { clientOf } from '../../tests/backend.ts';

// What the rules of the schema add to those of the authentication service.

let people: Awaited<ReturnType<typeof startWithPeople>>;
beforeAll(async () => {
  people = await startWithPeople();
});
afterAll(() => people.backend.close());

it.each(['DEVICE_REVERIFICATION_REQUIRED', 'EMAIL_UNVERIFIED_LOCKED'])(
  'a code sent to a thief’s own address or phone does not open %s',
  async (lock) => {
    const { client, id, email } = await people.signUp();
    const setStatus = (status: string) =>
      people.backend.db.query('update accounts set status = $2 where id = $1', [id, status]);
    await setStatus(lock);
    const thief = { email: people.newEmail(), phone: '+242069999999' };
    await client.auth.updateUser({ email: thief.email });
    await client.auth.updateUser({ phone: thief.phone });
    // The service prints what the database refuses.
    vi.spyOn(console, 'error').mockReturnValue();
    const enter = async () => {
      const byEmail = { email: thief.email, type: 'email_change' } as const;
      const byPhone = { phone: thief.phone, type: 'phone_change' } as const;
      return [
        await client.auth.verifyOtp({ ...byEmail, token: people.codeTo(thief.email) }),
        await client.auth.verifyOtp({ ...byPhone, token: people.codeTo(thief.phone) }),
      ].map(({ data }) => data.session);
    };
    expect(await enter()).toEqual([null, null]);
    vi.restoreAllMocks();
    const { rows } = await people.backend.db.query(
      'select email, phone from accounts where id = $1',
      [id],
    );
    expect(rows).toEqual([{ email, phone: null }]);
  },
);

it('a password left at somebody else’s address is gone when its owner confirms it', async () => {
  const email = people.newEmail();
  const signUp = () => clientOf(people.backend).auth.signUp({ email, password: PASSWORD });
  await signUp();
  people.backend.advance(2 * 3600_000);
  await signUp();
  const token = people.codeTo(email);
  const reply = await clientOf(people.backend).auth.verifyOtp({ email, token, type: 'signup' });
  expect(reply.error).toBeNull();
  await expect(people.signIn(email)).rejects.toThrow('Invalid login credentials');
});
