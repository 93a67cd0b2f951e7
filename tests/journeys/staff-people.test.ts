/*
 * Takes staff through the accounts console in a browser: finding someone, suspending them,
 * changing their plan and giving them scans. Where it matters, the member's own app is open as
 * well, so that what staff do is also checked from the other side. The tests share one `place` and
 * make their own accounts in it; direct queries change what another person or service would have
 * changed meanwhile. Waiting for a text is itself the check, since `waitFor` fails when the text
 * does not come.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { makePage, makeStaff } from '../person.ts';
import { button, openPlace, pick, press } from './browser.ts';

const place = openPlace();
/**
 * The same words may stand in several places, and a locator with more than one match would be
 * refused by `waitFor`, hence `first()`.
 */
const see = (page: Page, text: string) => page.getByText(text, { exact: true }).first().waitFor();

/** The console with this account open, found by its name. */
async function openAccount(name: string) {
  // The staff account is handed back with the page, as a test may need its id to open the console
  // on that very account.
  const staff = await makeStaff(place.backend);
  const page = await place.open(staff, '/accounts/search');
  await page.getByRole('searchbox').fill(name);
  await page.getByRole('button', { name }).click();
  await see(page, 'Fiche compte');
  return { staff, page };
}

test('staff find an account, suspend it, lift that again, and give it a plan', async () => {
  const awa = await place.member('Awa Diop');
  // Opened before the suspension and not reloaded afterwards: the notice awaited below has to
  // reach an app that is already running.
  const app = await place.open(awa);
  const { staff, page } = await openAccount('Awa Diop');

  // The duration is still empty, so this press must end in a hint and not in a confirmation.
  await press(page, 'Suspendre');
  await see(page, 'Indique une durée de suspension en jours avant de confirmer.');
  await page.getByLabel('Motif de la suspension').fill('Spam');
  // Typed with its unit on purpose: "3 j" has to arrive in the confirmation as 3 days.
  await page.getByLabel('Durée de la suspension (jours)').fill('3 j');
  await press(page, 'Suspendre');
  await see(
    page,
    'Confirmer la suspension pour 3 jour(s) ? Cette action est appliquée immédiatement.',
  );
  await press(page, 'Confirmer');
  await see(page, 'Déjà suspendu·e.');
  await app.getByText('Compte suspendu').first().waitFor();

  await press(page, 'Lever la suspension');
  await press(page, 'Confirmer');
  await see(page, 'ACTIVE');
  await button(page, 'Suspendre').waitFor();

  await pick(page, 'Premium');
  await see(page, 'Palier mis à jour.');
  await see(page, 'En cours');

  // Staff open their own account here, which the console shows like another; the refusal comes
  // only after the confirmation.
  await page.goto(new URL(`/accounts/${staff.id}`, place.backend.url).href);
  await page.getByLabel('Durée de la suspension (jours)').fill('1');
  await press(page, 'Suspendre');
  await press(page, 'Confirmer');
  await page.getByText('Tu ne peux pas te suspendre ou te supprimer toi-même').waitFor();
  // A refused action leaves the form as it was filled, so nobody has to type it again.
  expect(await page.getByLabel('Durée de la suspension (jours)').inputValue()).toBe('1');
});

test('a deleted Page is gone from the app for staff, too', async () => {
  const shop = await makePage(place.backend, await place.member());
  const page = await place.open(await makeStaff(place.backend), `/page/${shop}`);
  // Seeing the Page first proves that the later message comes from the deletion and not from a
  // wrong address or a missing right.
  await page.getByRole('heading', { name: 'Maison Test' }).waitFor();
  // The row stays and only gets a deletion time, so the app has to hide it, from staff as well.
  await place.backend.db.query('update pages set deleted_at = now() where id = $1', [shop]);
  await page.reload();
  await see(page, "Cette Page n'existe pas ou n'est plus disponible.");
});

test('a decision says that it was refused, though its form went with the right to it', async () => {
  const awa = await place.member('Awa Diop');
  const staff = await makeStaff(place.backend, 'SUPPORT');
  // The same pair is used to give the role and to take it back, so the SUPPORT role from
  // `makeStaff` stays in place.
  const moderator = [staff.id, 'MODERATOR'];
  await place.backend.db.query(
    'insert into admin_role_assignments (account_id, role_code) values ($1, $2)',
    moderator,
  );
  const page = await place.open(staff, `/accounts/${awa.id}`);
  await page.getByLabel('Durée de la suspension (jours)').fill('3');
  await press(page, 'Suspendre');
  // The right goes after the form was sent but before it is confirmed. The console still shows
  // what it loaded earlier, and the refusal has to come from the server.
  await place.backend.db.query(
    'delete from admin_role_assignments where account_id = $1 and role_code = $2',
    moderator,
  );
  await press(page, 'Confirmer');
  // The form disappears with the role, and the refusal must outlive it: a message kept inside the
  // form would vanish too.
  await expect.poll(() => button(page, 'Suspendre').count()).toBe(0);
  await see(page, "Tu n'as pas la permission d'effectuer cette action.");
});

test('a phone keeps what was typed while its menu is open, and offers only what a role allows', async () => {
  await place.member('Kadi Touré');
  const page = await place.open(await makeStaff(place.backend, 'SUPPORT'), '/accounts/search');
  await page.getByRole('searchbox').fill('Kadi');
  await page.getByRole('button', { name: 'Kadi Touré' }).waitFor();
  await press(page, 'Menu');
  await see(page, 'Rôles admin');
  // Going back closes the menu and must not leave the search screen beneath it, or the typed name
  // would be lost.
  await page.goBack();
  await expect.poll(() => page.getByText('Rôles admin').count()).toBe(0);
  expect(await page.getByRole('searchbox').inputValue()).toBe('Kadi');

  await page.getByRole('button', { name: 'Kadi Touré' }).click();
  // `count()` does not wait. Without this line, zero buttons could simply mean that the account
  // has not been drawn yet.
  await see(page, 'Segment commercial');
  for (const name of ['Suspendre', "Envoyer l'avertissement", 'Premium', 'Offrir']) {
    expect(await button(page, name).count(), name).toBe(0);
  }

  const admin = await makeStaff(place.backend);
  // What is offered depends on the account looked at, too: a moderator may warn this colleague but
  // not suspend them.
  const colleague = await place.open(
    await makeStaff(place.backend, 'MODERATOR'),
    `/accounts/${admin.id}`,
  );
  await button(colleague, "Envoyer l'avertissement").waitFor();
  expect(await button(colleague, 'Suspendre').count()).toBe(0);
});

test('scans that staff give are announced and lie in the scanner', async () => {
  const awa = await place.member('Rama Sy');
  const { page } = await openAccount('Rama Sy');
  await pick(page, 'Go++');
  // The count starts at 1, so two presses make the 3 that the confirmation and the notification
  // name.
  await press(page, 'Un scan de plus');
  await press(page, 'Un scan de plus');
  await pick(page, 'Les deux');
  await press(page, 'Offrir');
  await see(page, 'Offrir 3 × Vérification produit Go++ ? La personne sera prévenue.');
  await press(page, 'Confirmer');
  await page
    .getByText(/3 scan\(s\) offert\(s\), valables jusqu’au .* Un e.mail part aussi/)
    .waitFor();
  // `nth` counts from zero, so this waits for a third available scan: one entry for each scan
  // given, not one for the whole gift.
  await page.getByText('Disponible', { exact: true }).nth(2).waitFor();

  // The app is opened only after the gift, so the notification must have been stored and not
  // merely sent to a running app.
  const app = await place.open(awa, '/notifications');
  await app.getByText(/Cadeau.*3 vérification\(s\) de produit Go\+\+/).waitFor();
});
