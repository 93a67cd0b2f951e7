import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { clientOf } from '../backend.ts';
import { fill, PASSWORD, signIn } from './accounts.ts';
import { button, faultyControls, holdBack, openPlace, press } from './browser.ts';
import { settled } from './settled.ts';

const place = openPlace();

/** Somebody who signed in with this password, or with none as through a provider. */
async function signedIn(password: string | null, address: string) {
  const person = await place.member('Awa');
  const operator = clientOf(place.backend, place.backend.serviceKey);
  await operator.auth.admin.updateUserById(person.id, { password: PASSWORD });
  const email = `${person.id}@example.com`;
  await operator.auth.admin.updateUserById(person.id, { email, email_confirm: true });
  await place.backend.db.query(
    `update accounts set declared_phone = '+242066123456' where id = $1`,
    [person.id],
  );
  const page = await place.device();
  await signIn(page, email);
  await page.waitForURL((url) => url.pathname === '/');
  // A page that is left while it connects would seem to wait for that for ever.
  await settled(page);
  if (!password) {
    await place.backend.db.query(`update auth.users set encrypted_password = '' where id = $1`, [
      person.id,
    ]);
  }
  await page.goto(address);
  return { page, email, id: person.id };
}

async function provePassword(page: Page, password = PASSWORD) {
  await fill(page, 'Mot de passe actuel', password);
  await press(page, 'Confirmer');
}

test('a declared phone number is confirmed, which verifies the first level', async () => {
  const { page, id } = await signedIn(PASSWORD, '/settings');
  await place.backend.db.query(`update accounts set subscription_tier = 'PREMIUM' where id = $1`, [
    id,
  ]);
  await place.backend.db.query(
    `insert into identity_verification_requests (account_id, level, status) values ($1, 1, 'AUTHORIZED')`,
    [id],
  );
  await press(page, 'Vérification');
  await press(page, "Mon numéro n'est pas encore confirmé — y aller");
  await place.backend.db.query(`update auth.sessions set created_at = now() - interval '1 day'`);
  await provePassword(page, 'paslebon12');
  await page.getByText('E-mail ou mot de passe incorrect.').waitFor();
  await provePassword(page);
  const number = page.getByRole('textbox', { name: 'Nouveau numéro de téléphone' });
  await expect.poll(() => number.inputValue()).toBe('06 612 3456');
  await number.fill('12');
  await press(page, 'Envoyer le code');
  await page.getByText('Numéro invalide pour le pays sélectionné').waitFor();
  await number.fill('06 612 3456');
  await expect.poll(() => faultyControls(page)).toEqual([]);
  await press(page, 'Envoyer le code');
  await page.getByRole('heading', { name: 'Code reçu par SMS' }).waitFor();
  await fill(page, 'Code de vérification', place.backend.outbox.last('+242066123456')!.code!);
  await press(page, 'Vérifier');
  await press(page, 'Confirmer mon numéro');
  await page.getByText('Validé').first().waitFor();
  await press(page, 'Retour');
  await press(page, 'Compte et sécurité');
  await page.getByText(/^•+56$/).waitFor();
  await expect.poll(() => faultyControls(page)).toEqual([]);
});

test('another password ends the sessions on other devices', async () => {
  const { page, email } = await signedIn(PASSWORD, '/settings/account');
  const other = clientOf(place.backend);
  await other.auth.signInWithPassword({ email, password: PASSWORD });
  await place.backend.db.query(`update auth.sessions set created_at = now() - interval '1 day'`);
  await press(page, 'Modifier — Mot de passe');
  await provePassword(page);
  await fill(page, 'Nouveau mot de passe', 'nouveaumot2');
  await fill(page, 'Confirme le mot de passe', 'nouveaumot3');
  await press(page, 'Enregistrer le mot de passe');
  await page.getByText('Les deux mots de passe ne correspondent pas.').waitFor();
  await fill(page, 'Confirme le mot de passe', 'nouveaumot2');
  await press(page, 'Enregistrer le mot de passe');
  await page.getByRole('heading', { name: 'Compte et sécurité' }).waitFor();
  expect((await other.auth.getUser()).error).toBeTruthy();
  const { error } = await other.auth.signInWithPassword({ email, password: 'nouveaumot2' });
  expect(error).toBeNull();
});

test('an address that another device has changed counts at the next proof and for the next code', async () => {
  const { page, id } = await signedIn(PASSWORD, '/settings/account');
  const operator = clientOf(place.backend, place.backend.serviceKey);
  const moveTo = (email: string) => operator.auth.admin.updateUserById(id, { email });
  await moveTo(`${id}.neuf@example.com`);
  await page.goto('/settings/account/change-email');
  await provePassword(page);
  await page.getByLabel('Adresse e-mail', { exact: true }).waitFor();
  await moveTo(`${id}.autre@example.com`);
  await page.goto('/forgot-password');
  await page.getByText('utre@example.com').waitFor();
});

test('an account without a password sets one by a code, before anything else changes', async () => {
  const { page, email } = await signedIn(null, '/settings/account/change-email');
  await press(page, 'Définir un mot de passe');
  place.backend.advance(61_000);
  await press(page, 'Envoyer le code');
  await fill(page, 'Code reçu par e-mail', '111');
  await expect.poll(() => button(page, 'Confirmer').isDisabled()).toBe(true);
  await fill(page, 'Code reçu par e-mail', place.backend.outbox.last(email)!.code!);
  await press(page, 'Confirmer');
  await fill(page, 'Nouveau mot de passe', PASSWORD);
  await fill(page, 'Confirme le mot de passe', PASSWORD);
  await press(page, 'Enregistrer le mot de passe');
  await provePassword(page);
  await fill(page, 'Adresse e-mail', ` ${email.toUpperCase()}`);
  await press(page, 'Envoyer le code');
  await page.getByText("C'est déjà ton adresse actuelle.").waitFor();
});

test('a code leaves neither the form that asked for it behind, nor a second copy of a screen', async () => {
  const { page, email, id } = await signedIn(PASSWORD, '/settings');
  const enterCode = async () => {
    place.backend.advance(61_000);
    await press(page, 'Envoyer le code');
    await fill(page, 'Code de vérification', place.backend.outbox.last(email)!.code!);
    await press(page, 'Vérifier');
  };
  await press(page, 'Compte et sécurité');
  await press(page, 'Modifier — Mot de passe');
  await press(page, 'Mot de passe oublié ?');
  await enterCode();
  await fill(page, 'Nouveau mot de passe', 'nouveau-mot-2');
  await fill(page, 'Confirme le mot de passe', 'nouveau-mot-2');
  await press(page, 'Enregistrer le mot de passe');
  await page.getByLabel('Mot de passe actuel').waitFor();
  await settled(page);
  await page.goBack();
  await page.getByRole('heading', { name: 'Compte et sécurité' }).waitFor();

  await place.backend.db.query(
    `with unread as (update accounts set email_last_verified_at = null where id = $1)
     select private.notify('EMAIL_REVERIFICATION_REQUIRED', to_account => $1)`,
    [id],
  );
  await page.goto('/notifications');
  await page.getByRole('button', { name: /Confirme à nouveau ton adresse/ }).click();
  await enterCode();
  await page.waitForURL((url) => url.pathname === '/');
  await settled(page);
  await page.goBack();
  await settled(page);
  expect(await button(page, 'Envoyer le code').count()).toBe(0);
});

test('every device is signed out after a second press', async () => {
  const { page, id } = await signedIn(PASSWORD, '/settings/account');
  await press(page, 'Déconnecter tous mes appareils');
  await press(page, 'Confirmer — tous tes appareils seront déconnectés');
  await page.waitForURL((url) => !url.pathname.startsWith('/settings'));
  const { rows } = await place.backend.db.query('select from auth.sessions where user_id = $1', [
    id,
  ]);
  expect(rows).toEqual([]);
});

test.each<[string, (page: Page, field: Locator) => Promise<unknown>]>([
  ['cancels', (page) => press(page, 'Annuler')],
  ['goes back', (page) => press(page, 'Retour')],
  ['changes the handle', (_, field) => field.fill('autre')],
])('an account stays when its person %s before a slow proof has come', async (_, changeMind) => {
  const { page, id } = await signedIn(PASSWORD, '/settings/delete-account');
  await press(page, 'Supprimer mon compte');
  const field = page.getByLabel(/^Tape «.*» pour confirmer\.$/);
  await field.fill((await field.getAttribute('placeholder'))!);
  const release = await holdBack(page, '**/token?grant_type=password');
  await provePassword(page);
  await changeMind(page, field);
  const proved = page.waitForResponse('**/token?grant_type=password');
  release();
  await proved;
  // The request would follow at once.
  await page.waitForTimeout(1000);
  const { rows } = await place.backend.db.query('select status from accounts where id = $1', [id]);
  expect(rows).toEqual([{ status: 'ACTIVE' }]);
});

test('the deletion of an account is asked for, and taken back', async () => {
  const { page, id } = await signedIn(PASSWORD, '/settings/delete-account');
  const { rows } = await place.backend.db.query<{ handle: string }>(
    'select handle from profiles where account_id = $1',
    [id],
  );
  const { handle } = rows[0]!;
  await press(page, 'Supprimer mon compte');
  const field = page.getByLabel(`Tape « ${handle} » pour confirmer.`);
  await field.fill(handle.toUpperCase());
  expect(await page.getByLabel('Mot de passe actuel').count()).toBe(0);
  await field.fill(` ${handle} `);
  await provePassword(page);
  await page.getByText('Il reste 30 jours').waitFor();
  await press(page, 'Annuler la suppression');
  await button(page, 'Supprimer mon compte').waitFor();
});
