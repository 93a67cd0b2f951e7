import type { SupabaseClient } from '@supabase/supabase-js';
import { expect, test } from 'vitest';
import { PASSWORD, startWithPeople } from './people.fixture.ts';
import { totpCode } from './totp.ts';

const people = await startWithPeople();

test('codes are those of an authenticator app', () => {
  // The published test values for the secret "12345678901234567890".
  const secret = 'GEZDGNBVGY3TQOJQGEZDGNBVGY3TQOJQ';
  expect(totpCode(secret, 59_000)).toBe('287082');
  expect(totpCode(secret, 1111111109_000)).toBe('081804');
});

/** Only staff have a second factor. */
async function signUpStaff() {
  const person = await people.signUp();
  await people.backend.db.query(
    `with active as (update accounts set status = 'ACTIVE' where id = $1 returning id)
     insert into admin_role_assignments (account_id, role_code) select id, 'SUPPORT' from active`,
    [person.id],
  );
  return person;
}

async function enroll(client: SupabaseClient) {
  const { data: friendlyName } = await client.rpc('begin_admin_mfa_enrollment');
  const { data } = await client.auth.mfa.enroll({ factorType: 'totp', friendlyName });
  expect(data!.totp.qr_code).toMatch(/^data:image\/svg\+xml;utf-8,<svg/);
  return { factorId: data!.id, secret: data!.totp.secret };
}

const levelOf = async ({ auth }: SupabaseClient) =>
  (await auth.mfa.getAuthenticatorAssuranceLevel()).data;

test('a second factor raises the session, and guards what matters from then on', async () => {
  const { client, email } = await signUpStaff();
  const { factorId, secret } = await enroll(client);
  expect(await levelOf(client)).toMatchObject({ currentLevel: 'aal1', nextLevel: 'aal1' });
  const now = () => totpCode(secret, people.backend.now());
  const wrong = String((Number(now()) + 1) % 1_000_000).padStart(6, '0');
  const refused = await client.auth.mfa.challengeAndVerify({ factorId, code: wrong });
  expect(refused.error?.code).toBe('mfa_verification_failed');
  const raised = await client.auth.mfa.challengeAndVerify({ factorId, code: now() });
  expect(raised.error).toBeNull();
  expect(await levelOf(client)).toMatchObject({
    currentLevel: 'aal2',
    currentAuthenticationMethods: [{ method: 'totp' }, { method: 'otp' }],
  });

  const { client: next } = await people.signIn(email);
  expect(await levelOf(next)).toMatchObject({ currentLevel: 'aal1', nextLevel: 'aal2' });
  const change = { password: 'nouveaumot2', current_password: PASSWORD };
  for (const attributes of [change, { email: people.newEmail() }, { phone: '+221770003344' }]) {
    expect((await next.auth.updateUser(attributes)).error?.code).toBe('insufficient_aal');
  }
  expect((await next.auth.mfa.unenroll({ factorId })).error?.code).toBe('insufficient_aal');
  expect((await next.auth.mfa.enroll({ factorType: 'totp' })).error?.code).toBe('insufficient_aal');

  const { data } = await next.auth.mfa.listFactors();
  expect(data!.totp).toMatchObject([{ id: factorId, status: 'verified' }]);
  await next.auth.mfa.challengeAndVerify({ factorId, code: now() });
  expect((await next.auth.updateUser(change)).error).toBeNull();
  expect((await next.auth.mfa.unenroll({ factorId })).error).toBeNull();
  await next.auth.refreshSession();
  expect(await levelOf(next)).toMatchObject({ currentLevel: 'aal1', nextLevel: 'aal1' });
});

test('codes cannot be tried without end, nor for somebody else', async () => {
  const { client } = await signUpStaff();
  const { factorId, secret } = await enroll(client);
  const stranger = (await people.signUp()).client;
  expect((await stranger.auth.mfa.challenge({ factorId })).error?.code).toBe(
    'mfa_factor_not_found',
  );
  const good = totpCode(secret, people.backend.now());
  for (let tries = 0; tries < 10; tries++) {
    await client.auth.mfa.challengeAndVerify({ factorId, code: 'abcdef' });
  }
  const { error } = await client.auth.mfa.challengeAndVerify({ factorId, code: good });
  expect(error?.message).toContain('ERR-AUTH-020');
});
