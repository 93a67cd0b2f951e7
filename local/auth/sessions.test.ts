/*
 * Tests the life of a session through the real client: expiry, refresh, reuse of old refresh
 * tokens and sign-out. The tests share one backend whose clock only moves forward, so each signs
 * up its own person and measures time from there.
 */
import { expect, test } from 'vitest';
import { clientOf } from '../../tests/backend.ts';
import { startWithPeople } from './people.fixture.ts';

const people = await startWithPeople();

/**
 * Gives the new refresh token or the error code, so one expectation can cover either result.
 */
const refresh = async (refresh_token: string) => {
  const { data, error } = await clientOf(people.backend).auth.refreshSession({ refresh_token });
  return data.session?.refresh_token ?? error?.code;
};

test('an expired token is refused, and a refresh brings a good one', async () => {
  const { client, session } = await people.signUp();
  // One second beyond the default access token life of 3600 seconds.
  people.backend.advance(3601_000);
  const expired = await clientOf(people.backend).auth.getUser(session.access_token);
  expect(expired.error).toMatchObject({ status: 403, code: 'bad_jwt' });
  expect(expired.error?.message).toContain('expired');
  const { data } = await client.auth.refreshSession();
  expect((await client.auth.getUser(data.session!.access_token)).data.user).toBeTruthy();
});

test('a lost reply may be asked for again, but a copied old token ends the session', async () => {
  const first = (await people.signUp()).session.refresh_token;
  // Two tabs at once, and a phone that never heard the answer, all go on with the same token.
  const [second, same] = await Promise.all([refresh(first), refresh(first)]);
  expect(same).toBe(second);
  // An hour is far outside the ten-second grace, so the next refresh succeeds only because the
  // first token is the parent of the current one.
  people.backend.advance(3600_000);
  expect(await refresh(first)).toBe(second);

  // Now the second token is the parent of the current one, and the first counts as replayed.
  const third = await refresh(second!);
  expect(await refresh(first)).toBe('refresh_token_already_used');
  // The replay deleted the session, so even its newest token is no longer found.
  expect(await refresh(third!)).toBe('refresh_token_not_found');
});

test('a request that crossed a refresh may still use the token of seconds ago', async () => {
  const first = (await people.signUp()).session.refresh_token;
  // Two refreshes in a row put the first token two steps behind, where only the ten-second grace
  // can still help it.
  const third = await refresh((await refresh(first))!);
  people.backend.advance(3_000);
  expect(await refresh(first)).toBe(third);
});

test('signing out ends this device’s session, the others’, or all', async () => {
  const { email } = await people.signUp();
  const devices = await Promise.all([1, 2, 3, 4].map(() => people.signIn(email)));
  const standing = async () => {
    const { auth } = clientOf(people.backend);
    const replies = devices.map(({ session }) => auth.getUser(session.access_token));
    return (await Promise.all(replies)).map(({ error }) => error?.name ?? 'ok');
  };
  const ended = 'AuthSessionMissingError';
  await devices[0]!.client.auth.signOut({ scope: 'local' });
  expect(await standing()).toEqual([ended, 'ok', 'ok', 'ok']);
  await devices[1]!.client.auth.signOut({ scope: 'others' });
  expect(await standing()).toEqual([ended, 'ok', ended, ended]);
  expect(await refresh(devices[2]!.session.refresh_token)).toBe('refresh_token_not_found');
  const again = await people.signIn(email);
  // Without a scope the sign-out is global, so it also ends device two, which was still standing.
  await again.client.auth.signOut();
  expect(await standing()).toEqual([ended, ended, ended, ended]);
});
