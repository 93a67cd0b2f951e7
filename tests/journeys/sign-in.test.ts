import type { Page } from 'playwright-core';
import { describe, expect, test, vi } from 'vitest';
import { clientOf } from '../backend.ts';
import {
  addAuthenticator,
  fill,
  makeAccount as makeNewAccount,
  PASSWORD,
  signIn,
} from './accounts.ts';
import { openPlace, press } from './browser.ts';
import { settled } from './settled.ts';

const place = openPlace();

const see = (page: Page, text: string) => page.getByText(text).first().waitFor();
const codeFor = (email: string) => place.backend.outbox.last(email)!.code!;

const makeAccount = (email: string, profile?: boolean) =>
  makeNewAccount(place.backend, email, profile);

async function enterCode(page: Page, code: string) {
  await fill(page, 'Code de vérification', code);
  await press(page, 'Vérifier');
}

test('a new account is made, confirmed by its code, and asked for its profile', async () => {
  const page = await place.device();
  await page.goto('/signin');
  await press(page, 'Continuer avec mon e-mail');
  await press(page, 'Nouveau ? Créer mon compte');
  await fill(page, 'Adresse e-mail', '  Awa.Kone@Example.com ');
  await fill(page, 'Mot de passe', 'motdepasse');
  await press(page, 'Créer mon compte');
  await see(page, 'Le mot de passe doit contenir au moins 10 caractères, une lettre et un chiffre');
  await fill(page, 'Mot de passe', PASSWORD);
  await fill(page, 'Numéro de téléphone', '06');
  await press(page, 'Créer mon compte');
  await see(page, 'Numéro de téléphone invalide');
  await fill(page, 'Numéro de téléphone', '061234567');
  await press(page, 'Créer mon compte');

  await page.getByRole('heading', { name: 'Code reçu par e-mail' }).waitFor();
  await see(page, 'Renvoyer le code dans');
  await enterCode(page, '123');
  await see(page, 'Code invalide');
  const code = codeFor('awa.kone@example.com');
  await enterCode(page, code === '111111' ? '222222' : '111111');
  await see(page, 'Code incorrect');
  // Pasted as mail programs show it.
  await enterCode(page, ` ${code.slice(0, 3)} ${code.slice(3)}`);
  await page.waitForURL('**/onboarding-profile');

  // Whoever comes next finds nothing of theirs behind the start.
  await press(page, "Recommencer l'inscription");
  await page.waitForURL('**/signin');
  await settled(page);
  await page.goBack();
  await settled(page);
  expect(await page.getByLabel('Mot de passe', { exact: true }).count()).toBe(0);
});

describe('wrong credentials', () => {
  test('lead to a new account with what was typed', async () => {
    const page = await place.device();
    await signIn(page, 'inconnue@example.com');
    await see(page, 'Aucun compte ne correspond à cet e\u2011mail et ce mot de passe.');
    await press(page, 'Créer mon compte avec cette adresse');
    await expect
      .poll(() => page.getByLabel('Adresse e-mail').inputValue())
      .toBe('inconnue@example.com');
    await expect
      .poll(() => page.getByLabel('Mot de passe', { exact: true }).inputValue())
      .toBe(PASSWORD);
  });

  test('a forgotten password that never was does not hold back the code of a new account', async () => {
    const page = await place.device();
    const email = 'hesitante@example.com';
    await signIn(page, email);
    await press(page, 'Mot de passe oublié ?');
    await expect.poll(() => page.getByLabel('Adresse e-mail').last().inputValue()).toBe(email);
    await press(page, 'Envoyer le code');
    await see(page, 'Code reçu par e-mail');
    expect(place.backend.outbox.last(email)).toBeUndefined();
    await settled(page);
    await page.goBack();
    await press(page, 'Retour à la connexion');
    await press(page, 'Nouveau ? Créer mon compte');
    await fill(page, 'Numéro de téléphone', '061234568');
    await press(page, 'Créer mon compte');
    await see(page, 'Code reçu par e-mail');
    await enterCode(page, codeFor(email));
    await page.waitForURL('**/onboarding-profile');
  });
});

test('whoever forgot that they have an account gets in by signing up, and then by what they typed', async () => {
  const email = 'oublieuse@example.com';
  const id = await makeAccount(email);
  const { auth } = clientOf(place.backend);
  await auth.signInWithPassword({ email, password: PASSWORD });
  await place.backend.db.query(
    `update auth.sessions set created_at = now() - interval '1 day' where user_id = $1`,
    [id],
  );
  const page = await place.device();
  await page.goto('/signin');
  await press(page, 'Continuer avec mon e-mail');
  await press(page, 'Nouveau ? Créer mon compte');
  await fill(page, 'Adresse e-mail', email);
  await fill(page, 'Mot de passe', 'nouveau-mot-2');
  await fill(page, 'Numéro de téléphone', '061234569');
  await press(page, 'Créer mon compte');
  await see(page, 'Code reçu par e-mail');
  // The service prints what the database refuses.
  vi.spyOn(console, 'error').mockReturnValue();
  await enterCode(page, codeFor(email));
  await page.getByRole('button', { name: 'Publier', exact: true }).waitFor();
  vi.restoreAllMocks();
  const reply = await auth.signInWithPassword({ email, password: 'nouveau-mot-2' });
  expect(reply.error).toBeNull();
});

test('a recovery code whose answer was lost is not called wrong, and another one helps', async () => {
  const email = 'perdue@example.com';
  await makeAccount(email);
  const page = await place.device();
  await page.goto(`/forgot-password?email=${email}`);
  await press(page, 'Envoyer le code');
  await see(page, 'Code reçu par e-mail');
  await page.route('**/auth/v1/verify*', async (route) => {
    await route.fetch();
    await route.abort();
  });
  await enterCode(page, codeFor(email));
  await see(page, 'Impossible de joindre notre serveur');
  await page.unroute('**/auth/v1/verify*');
  await press(page, 'Vérifier');
  await see(page, 'Ce code a sans doute déjà servi');
  place.backend.advance(61_000);
  await page.evaluate((key) => localStorage.removeItem(key), `dedevav:otpCooldown:${email}`);
  await page.goBack();
  const used = place.backend.outbox.last(email)!.id;
  await press(page, 'Envoyer le code');
  await expect.poll(() => place.backend.outbox.last(email)!.id).toBeGreaterThan(used);
  await enterCode(page, codeFor(email));
  await page.getByRole('heading', { name: 'Choisis un nouveau mot de passe' }).waitFor();
});

test('somebody who left before the code gets a new one by signing in', async () => {
  const page = await place.device();
  const email = 'presque@example.com';
  await clientOf(place.backend).auth.signUp({
    email,
    password: PASSWORD,
    options: { data: { terms_accepted: true, declared_phone: '+242061234569' } },
  });
  const first = place.backend.outbox.last(email)!.id;
  place.backend.advance(61_000);
  await signIn(page, email);
  await see(page, 'Code reçu par e-mail');
  expect(place.backend.outbox.last(email)!.id).toBeGreaterThan(first);
  await enterCode(page, codeFor(email));
  await page.waitForURL('**/onboarding-profile');
});

test('whose password was forgotten on the way chooses one before the profile', async () => {
  const page = await place.device();
  const email = 'rechargee@example.com';
  await page.goto('/signin');
  await press(page, 'Continuer avec mon e-mail');
  await press(page, 'Nouveau ? Créer mon compte');
  await fill(page, 'Adresse e-mail', email);
  await fill(page, 'Mot de passe', PASSWORD);
  await fill(page, 'Numéro de téléphone', '061234570');
  await press(page, 'Créer mon compte');
  await see(page, 'Code reçu par e-mail');
  const waitForNextCode = async () => {
    await page.evaluate((key) => localStorage.removeItem(key), `dedevav:otpCooldown:${email}`);
    await page.reload();
    place.backend.advance(61_000);
  };
  await waitForNextCode();
  await press(page, 'Renvoyer le code');
  await see(page, 'Un nouveau code');
  await enterCode(page, codeFor(email));
  await page.getByRole('heading', { name: 'Choisis un nouveau mot de passe' }).waitFor();
  // Nor does another reload lose it.
  await waitForNextCode();
  await press(page, 'Recevoir un code');
  await press(page, 'Envoyer le code');
  await see(page, 'Code reçu par e-mail');
  await enterCode(page, codeFor(email));
  await fill(page, 'Nouveau mot de passe', PASSWORD);
  await fill(page, 'Confirme le mot de passe', PASSWORD);
  await press(page, 'Enregistrer le mot de passe');
  await page.waitForURL('**/onboarding-profile');
  // Whose page was loaded again with the code just spent goes on, too.
  await page.goto(`/otp?type=email_signup&email=${email}`);
  await enterCode(page, codeFor(email));
  await page.waitForURL('**/onboarding-profile');
  const { auth } = clientOf(place.backend);
  expect((await auth.signInWithPassword({ email, password: PASSWORD })).error).toBeNull();
});

test('signing in leads to where the person was going', async () => {
  const page = await place.device();
  await makeAccount('fidele@example.com');
  await signIn(page, 'fidele@example.com', PASSWORD, '/cart');
  await page.getByRole('heading', { name: 'Panier' }).waitFor();
});

test.each([
  ['EMAIL_UNVERIFIED_LOCKED', 'Compte verrouillé', 'confirm_email_liveness'],
  ['DEVICE_REVERIFICATION_REQUIRED', 'Vérification de sécurité', 'confirm_device_reverification'],
])('a lock (%s) appears by itself and ends with a code only', async (status, title, procedure) => {
  const page = await place.device();
  const email = `${status.toLowerCase()}@example.com`;
  const id = await makeAccount(email);
  await signIn(page, email, PASSWORD, '/cart');
  await page.getByRole('heading', { name: 'Panier' }).waitFor();
  await settled(page);
  await place.backend.db.query('update accounts set status = $2 where id = $1', [id, status]);
  await page.getByRole('heading', { name: title }).waitFor();

  const client = clientOf(place.backend);
  await client.auth.signInWithPassword({ email, password: PASSWORD });
  expect((await client.rpc(procedure)).error?.message).toContain('ERR-IDENTITY-049');

  await press(page, 'Envoyer le code');
  await see(page, 'Code reçu par e-mail');
  // The code is spent when this fails, so the next press must not need it again.
  await page.route(`**/rpc/${procedure}`, (route) => route.fulfill({ status: 400, json: {} }), {
    times: 1,
  });
  await enterCode(page, codeFor(email));
  await see(page, 'Une erreur est survenue.');
  await press(page, 'Vérifier');
  await page.getByRole('heading', { name: 'Code reçu par e-mail' }).waitFor({ state: 'detached' });
  const { rows } = await place.backend.db.query('select status from accounts where id = $1', [id]);
  expect(rows).toEqual([{ status: 'ACTIVE' }]);
  await page.waitForURL((url) => url.pathname === '/');
});

describe('a forgotten password', () => {
  async function askForCode(page: Page, email: string) {
    await page.goto('/forgot-password?returnTo=%2Fcart');
    await fill(page, 'Adresse e-mail', email);
    await press(page, 'Envoyer le code');
    await see(page, 'Code reçu par e-mail');
    await enterCode(page, codeFor(email));
    await page.getByRole('heading', { name: 'Choisis un nouveau mot de passe' }).waitFor();
  }

  async function choose(page: Page, password: string, repeated = password) {
    await fill(page, 'Nouveau mot de passe', password);
    await fill(page, 'Confirme le mot de passe', repeated);
    await press(page, 'Enregistrer le mot de passe');
  }

  test('is replaced with a code', async () => {
    const page = await place.device();
    const email = 'oubli@example.com';
    await makeAccount(email);
    await askForCode(page, email);
    await choose(page, 'nouveau-mot-2', 'nouveau-mot-3');
    await see(page, 'Les deux mots de passe ne correspondent pas.');
    await choose(page, PASSWORD);
    await see(page, "C'est déjà ton mot de passe actuel.");
    await choose(page, 'nouveau-mot-2');
    await page.getByRole('heading', { name: 'Panier' }).waitFor();
    const visitor = clientOf(place.backend);
    const attempt = (password: string) => visitor.auth.signInWithPassword({ email, password });
    expect((await attempt(PASSWORD)).error).not.toBeNull();
    expect((await attempt('nouveau-mot-2')).error).toBeNull();
    // The proof was for one change.
    await page.goto('/reset-password');
    await see(page, 'demande d');
  });

  test('leaves nothing that was typed before a profile was made', async () => {
    const page = await place.device();
    const email = 'sans-profil@example.com';
    await makeAccount(email, false);
    await signIn(page, email, 'mal-retenu-1');
    await press(page, 'Mot de passe oublié ?');
    await press(page, 'Envoyer le code');
    await enterCode(page, codeFor(email));
    await choose(page, 'nouveau-mot-2');
    await page.waitForURL('**/onboarding-profile');
    await press(page, "Recommencer l'inscription");
    await page.waitForURL('**/signin');
    await settled(page);
    expect(await page.getByLabel('Mot de passe', { exact: true }).count()).toBe(0);
  });

  test('takes the second factor of an account that has one', async () => {
    const page = await place.device();
    const email = 'double@example.com';
    await makeAccount(email);
    // Somebody who was of the staff once.
    await place.backend.db.query(
      `insert into admin_role_assignments (account_id, role_code)
       select id, 'SUPPORT' from accounts where email = $1`,
      [email],
    );
    const codeNow = await addAuthenticator(place.backend, email);
    await place.backend.db.query(
      `delete from admin_role_assignments a using accounts p where p.id = a.account_id and p.email = $1`,
      [email],
    );

    await askForCode(page, email);
    await choose(page, 'nouveau-mot-2');
    const field = page.getByLabel('Code de double authentification');
    await field.fill('12345');
    await press(page, 'Enregistrer le mot de passe');
    await see(page, 'Code de double authentification incorrect.');
    await field.fill(codeNow());
    await press(page, 'Enregistrer le mot de passe');
    await page.getByRole('heading', { name: 'Panier' }).waitFor();
  });
});

describe('Google', () => {
  test('signs in and leads to where the person was going', async () => {
    const page = await place.device();
    await makeAccount('awa.kone.google@example.com');
    await page.goto('/signin?returnTo=%2Fcart');
    await press(page, 'Continuer avec Google');
    await page.getByRole('button', { name: 'Awa Koné' }).click();
    await page.getByRole('heading', { name: 'Panier' }).waitFor();
  });

  test('may be declined', async () => {
    const page = await place.device();
    await page.goto('/signin');
    await press(page, 'Continuer avec Google');
    await page.getByRole('button', { name: 'Annuler' }).click();
    await page.getByRole('button', { name: 'Continuer avec Google' }).waitFor();
    await press(page, 'Continuer avec Google');
    await page.getByRole('button', { name: 'Annuler' }).waitFor();
    await page.goBack();
    await press(page, 'Continuer avec mon e-mail');
  });
});

describe('with the bot check on', () => {
  const guarded = openPlace(async (backend) => {
    backend.settings.auth.captcha = true;
  });

  test('one action after the other gets its token', async () => {
    const page = await guarded.device();
    await signIn(page, 'robot@example.com');
    await see(page, 'Aucun compte ne correspond');
    await fill(page, 'Mot de passe', 'autremotdepasse1');
    await press(page, 'Continuer');
    await see(page, 'Aucun compte ne correspond');
  });
});

test('a browser whose storage is full lets people in for as long as the page lasts', async () => {
  await makeAccount('plein@example.com');
  const page = await place.device();
  await page.goto('/privacy-policy');
  await page.evaluate(() => {
    for (let size = 2 ** 22; size >= 1; size /= 2) {
      try {
        for (let i = 0; ; i++) localStorage.setItem(`full-${size}-${i}`, 'x'.repeat(size));
      } catch {}
    }
  });
  await signIn(page, 'plein@example.com');
  await page.getByRole('button', { name: 'Publier', exact: true }).waitFor();
});
