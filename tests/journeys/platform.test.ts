import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { clientOf } from '../backend.ts';
import { makeStaff } from '../person.ts';
import { fill, makeAccount, PASSWORD, signIn } from './accounts.ts';
import { button, faultyControls, openPlace, press } from './browser.ts';

const place = openPlace();

const see = (page: Page, text: string | RegExp) => page.getByText(text).first().waitFor();
const toggle = (page: Page, name: string) => page.getByRole('switch', { name });
const isOn = (page: Page, name: string) => toggle(page, name).getAttribute('aria-checked');

test('what staff set at the gate holds at once', async () => {
  const page = await place.open(await makeStaff(place.backend), '/platform/access-gate');
  const email = 'E-mail vérifié requis pour : Publier une publication';
  await toggle(page, email).click();
  await expect.poll(() => isOn(page, email)).toBe('true');
  await expect.poll(() => faultyControls(page)).toEqual([]);

  const person = await place.member();
  await place.backend.db.query(`update auth.users set email_confirmed_at = null where id = $1`, [
    person.id,
  ]);
  const theirs = await place.open(person);
  await press(theirs, 'Publier');
  await theirs.getByRole('textbox', { name: 'Contenu de la publication' }).fill('Bonjour');
  await button(theirs, 'Publier').last().click();
  await see(theirs, /ou ton numéro .* avant de continuer/);

  // A switch changes nothing else, such as the reason that a colleague has given meanwhile.
  const { db } = place.backend;
  await db.query(`update blocked_email_domains set reason = 'Abus' where domain = 'yopmail.com'`);
  await toggle(page, 'Domaine bloqué : yopmail.com').click();
  await see(page, 'Abus');

  await page.getByLabel('domaine.com').fill(' JETABLE.example ');
  await press(page, 'Ajouter');
  await toggle(page, 'Domaine bloqué : jetable.example').waitFor();
  expect(await page.getByLabel('domaine.com').inputValue()).toBe('');
  const { error } = await clientOf(place.backend).auth.signUp({
    email: 'awa@jetable.example',
    password: PASSWORD,
  });
  expect(error?.message).toContain('ERR-SIGNUP-001');

  await page.getByRole('tab', { name: 'Marques protégées (0)' }).click();
  await page.getByLabel(/Nom de marque/).fill('Éclat');
  await press(page, 'Ajouter');
  await page.getByRole('tab', { name: 'Marques protégées (1)' }).waitFor();
  const isReserved = async () =>
    (await place.backend.db.query(`select private.is_reserved('ECLAT') as it`)).rows[0];
  expect(await isReserved()).toEqual({ it: true });
  await toggle(page, 'Protection active pour Éclat').click();
  await see(page, 'Inactif — ne bloque plus');
  expect(await isReserved()).toEqual({ it: false });

  await page.goto('/platform/audit');
  await see(page, 'reserved_term.set');
  await see(page, '5 entrée(s) chargée(s)');
});

test('the reminder to prove an e-mail leads to the screen that does it', async () => {
  const email = 'relue@example.com';
  const id = await makeAccount(place.backend, email);
  await place.backend.db.query(
    `update accounts set email_last_verified_at = now() - interval '190 days' where id = $1`,
    [id],
  );
  await place.backend.db.query(
    `select jobs.ask_for_email_proofs((current_date + time '04:00') at time zone 'Africa/Brazzaville')`,
  );
  const page = await place.device();
  await signIn(page, email, PASSWORD, '/signin?returnTo=/notifications');
  await page
    .getByText(/Confirme à nouveau ton adresse/)
    .first()
    .click();
  await press(page, 'Envoyer le code');
  await see(page, 'Code reçu par e-mail');
  await fill(page, 'Code de vérification', place.backend.outbox.last(email)!.code!);
  await press(page, 'Vérifier');
  await expect
    .poll(async () => {
      const { rows } = await place.backend.db.query<{ asked: string | null }>(
        'select email_reverification_notified_at as asked from accounts where id = $1',
        [id],
      );
      return rows[0]!.asked;
    })
    .toBeNull();
});
