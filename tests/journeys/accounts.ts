import type { Page } from 'playwright-core';
import { totpCode } from '../../local/auth/totp.ts';
import type { RunningBackend } from '../../local/server.ts';
import { clientOf } from '../backend.ts';
import { press } from './browser.ts';

export const PASSWORD = 'motdepasse1';

export const fill = (page: Page, name: string, text: string) =>
  page.getByLabel(name, { exact: true }).fill(text);

/** An account with a profile and a password, as the sign-up screens leave it. */
export async function makeAccount(backend: RunningBackend, email: string, profile = true) {
  const operator = clientOf(backend, backend.serviceKey);
  const { data, error } = await operator.auth.admin.createUser({
    email,
    password: PASSWORD,
    email_confirm: true,
  });
  if (error) throw error;
  const { id } = data.user;
  if (profile) {
    await backend.db.query(
      `with active as (update accounts set status = 'ACTIVE' where id = $1 returning id)
       insert into profiles (account_id, handle, display_name)
       select id, 'p' || left(replace(id::text, '-', ''), 20), 'Awa' from active`,
      [id],
    );
  }
  return id;
}

export async function signIn(page: Page, email: string, password = PASSWORD, address = '/signin') {
  await page.goto(address);
  await signInHere(page, email, password);
}

/** Signs in on the sign-in screen that is open, in the page as it is. */
export async function signInHere(page: Page, email: string, password = PASSWORD) {
  await press(page, 'Continuer avec mon e-mail');
  await fill(page, 'Adresse e-mail', email);
  await fill(page, 'Mot de passe', password);
  await press(page, 'Continuer');
}

/** Sets up an authenticator for somebody with a role, and answers its present code. */
export async function addAuthenticator(backend: RunningBackend, email: string) {
  const own = clientOf(backend);
  await own.auth.signInWithOtp({ email });
  const token = backend.outbox.last(email)!.code!;
  await own.auth.verifyOtp({ email, token, type: 'email' });
  const { data: friendlyName } = await own.rpc('begin_admin_mfa_enrollment');
  const { data } = await own.auth.mfa.enroll({ factorType: 'totp', friendlyName });
  const codeNow = () => totpCode(data!.totp.secret, backend.now());
  await own.auth.mfa.challengeAndVerify({ factorId: data!.id, code: codeNow() });
  backend.advance(61_000);
  return codeNow;
}
