/*
 * Takes people and shops through identity verification, level by level: a request, permission from
 * staff, then a check of papers or photos, and a decision. Earlier levels are written straight
 * into the database so that a test can begin at the one it is about. Staff act through their own
 * console in one test and through `authorize` in the others. Pages stay open while the state
 * changes behind them, and most steps wait for the new state to appear there.
 */
import { expect, test } from 'vitest';
import { sendIdentityNews } from '../../local/functions/identity.ts';
import { makePage, makeStaff, type Person } from '../person.ts';
import { button, drawPhotos, faultyControls, openPlace, press } from './browser.ts';

const place = openPlace();

/**
 * Approves each level from 1 up to `levels`: 2 writes two rows, for levels 1 and 2. The caller
 * names either an account or a Page as the owner.
 */
const verified = (who: { account_id?: string; page_id?: string }, levels: number) =>
  place.backend.db.query(
    `insert into identity_verification_requests (account_id, page_id, level, status)
     select $1, $2, level, 'APPROVED' from generate_series(1, $3) level`,
    [who.account_id, who.page_id, levels],
  );

/**
 * Lets through whatever is pending in the whole database, so a test that needs a request to stay
 * pending cannot run beside it.
 */
const authorize = () =>
  place.backend.db.query(
    `update identity_verification_requests set status = 'AUTHORIZED' where status = 'PENDING'`,
  );

async function premiumMember(): Promise<Person> {
  const person = await place.member();
  // The number is only declared, not confirmed, and the last test relies on that difference.
  await place.backend.db.query(
    `update accounts set subscription_tier = 'PREMIUM', declared_phone = '+242066123456' where id = $1`,
    [person.id],
  );
  return person;
}

test('a person has their papers checked once staff allow it', async () => {
  const person = await premiumMember();
  // Level 2 can be asked for only by someone who has level 1.
  await verified({ account_id: person.id }, 1);
  const page = await place.open(person, '/verification');
  await press(page, 'Demander la vérification — Niveau 2');
  await page.getByText("Ta demande est en attente d'autorisation").waitFor();
  await authorize();
  await press(page, 'Démarrer ma vérification');
  const number = page.getByRole('textbox', { name: 'Numéro de téléphone' });
  // The stored +242066123456 appears without its country code and in groups, ready to be sent as
  // it is.
  await expect.poll(() => number.inputValue()).toBe('06 612 3456');
  await number.fill('12');
  await press(page, 'Continuer');
  await page.getByText('Numéro invalide pour le pays sélectionné').waitFor();
  await number.fill('06 612 3456');
  await expect.poll(() => faultyControls(page)).toEqual([]);
  // Whoever goes on to something else meanwhile is not carried off.
  let answer = () => {};
  const left = new Promise<void>((resolve) => {
    answer = resolve;
  });
  const start = '**/identity-verification-start';
  // The server does receive and answer the request; only its reply is kept back until `answer` is
  // called. So the check has really been started when the person leaves the screen.
  await page.route(start, async (route) => {
    const response = await route.fetch();
    await left;
    await route.fulfill({ response });
  });
  const asked = page.waitForRequest(start);
  await press(page, 'Continuer');
  await asked;
  // Leaves while the reply is still held. When it arrives, it must not pull the person away from
  // the settings.
  await press(page, 'Retour');
  await page.getByRole('heading', { name: 'Paramètres' }).waitFor();
  const answered = page.waitForResponse(start);
  answer();
  await answered;
  await page.unroute(start);
  // Starting anew after the abandoned attempt has to work. The number is filled in already, so one
  // press is enough.
  await press(page, 'Vérification');
  await press(page, 'Démarrer ma vérification');
  await press(page, 'Continuer');
  await page.waitForURL('**/stand-in/identity/*');
  // The last part of the address identifies the check, and the news sent further down has to name
  // it.
  const check = page.url().split('/').pop()!;
  // Its news takes some minutes, during which nobody is asked to begin again.
  await page.route('**/stand-in/identity/*', (route) => route.fulfill({ status: 200 }));
  await press(page, 'Tout concorde');
  await page.getByText('Ton résultat arrive dans quelques minutes.').waitFor();
  expect(await button(page, 'Démarrer ma vérification').count()).toBe(0);
  // An "Approved" result does not grant the level by itself: the person is told that it is being
  // examined.
  await sendIdentityNews(place.backend, check, 'Approved');
  await page.getByText("Ton résultat est en cours d'examen").waitFor();
});

test('a shop hands in photos of its business', async () => {
  const owner = await premiumMember();
  const id = await makePage(place.backend, owner, { tier: 'PRO' });
  await verified({ page_id: id }, 2);
  const page = await place.open(owner, `/page/${id}/verification`);
  // The owner arrives as themselves and has to act as the Page before asking for anything in its
  // name.
  await press(page, 'Devenir Maison Test');
  await press(page, 'Demander la vérification — Niveau 3');
  await page.getByText("Ta demande est en attente d'autorisation").waitFor();
  await authorize();
  await page.getByText('0 / 3 preuves envoyées').waitFor();
  await expect.poll(() => button(page, 'Envoyer pour examen').isDisabled()).toBe(true);
  for (const photo of await drawPhotos(page, 2)) {
    const chooser = page.waitForEvent('filechooser');
    await press(page, 'Ajouter une preuve');
    await (await chooser).setFiles(photo);
    // The names of the drawn photos begin with their index, so "0" gives 1 / 3 and "1" gives 2 /
    // 3. Waiting for the count keeps the next photo from overtaking this one.
    await page.getByText(`${Number(photo.name[0]) + 1} / 3 preuves envoyées`).waitFor();
  }
  // Three is the most and not the least: two photos can be handed in, and in the next test a
  // single one.
  await press(page, 'Envoyer pour examen');
  await page.getByText("Ton résultat est en cours d'examen").waitFor();
});

test('staff and a shop go through its verification side by side', async () => {
  const owner = await premiumMember();
  const id = await makePage(place.backend, owner, { name: 'Chez Élise', tier: 'PRO' });
  await verified({ page_id: id }, 2);
  // The queue is open before the shop asks, so the request has to appear in it without a reload.
  const staff = await place.open(await makeStaff(place.backend), '/verification/queue');
  await staff.getByRole('tab', { name: 'À traiter' }).waitFor();

  // Given the Page's id as well, this session needs no press to act as the shop.
  const shop = await place.open(owner, `/page/${id}/verification`, id);
  await press(shop, 'Demander la vérification — Niveau 3');
  await button(staff, 'Ouvrir la demande').filter({ hasText: 'Chez Élise' }).click();
  await press(staff, 'Autoriser');
  await staff.getByText('Autorisée', { exact: true }).waitFor();
  // Pressed too early on purpose: being authorized is not enough, and without a photo the approval
  // is refused.
  await press(staff, 'Approuver');
  await staff
    .getByText("Impossible d'approuver : aucune preuve n'a été déposée par la Page.")
    .waitFor();

  const chooser = shop.waitForEvent('filechooser');
  await press(shop, 'Ajouter une preuve');
  await (await chooser).setFiles(await drawPhotos(shop, 1));
  await shop.getByText('1 / 3 preuves envoyées').waitFor();
  await press(shop, 'Envoyer pour examen');
  await staff.getByText('Résultat à trancher').last().waitFor();
  await press(staff, 'Voir les preuves');
  await expect.poll(() => faultyControls(staff)).toEqual([]);
  await press(staff, 'Preuve 1');
  await press(staff, 'Fermer');
  await press(staff, 'Approuver');
  await shop.getByText('Le badge Vérifié·e est actif sur cette Page.').waitFor();
  // A third person looks on, because the badge is meant for visitors and not just for the shop and
  // staff.
  const visitor = await place.open(await place.member(), `/page/${id}`);
  const badge = visitor.getByRole('img', { name: 'Compte vérifié' });
  await badge.waitFor();

  // The first press has no reason with it and must be refused. The reason given next is shown to
  // the shop.
  await press(staff, 'Révoquer la vérification');
  await staff.getByText('Indique un motif pour révoquer.').waitFor();
  await staff.getByRole('textbox').fill('Le bail a pris fin.');
  await press(staff, 'Révoquer la vérification');
  await staff.getByText('Révoquée', { exact: true }).waitFor();
  await shop.getByText(/Le bail a pris fin/).waitFor();
  await visitor.reload();
  // The heading shows that the Page has loaded again; only then does a count of zero mean that the
  // badge is gone.
  await visitor.getByRole('heading', { name: 'Chez Élise' }).waitFor();
  expect(await badge.count()).toBe(0);
});

test('a refusal goes once what it asked for is done', async () => {
  const page = await place.open(await premiumMember(), '/verification');
  // This person has no level yet, so asking for the second is refused. Asking for the first is
  // allowed and must clear that message.
  await press(page, 'Demander la vérification — Niveau 2');
  const refusal = page.getByRole('alert');
  await refusal.waitFor();
  await press(page, 'Demander la vérification — Niveau 1');
  await page.getByText("Ta demande est en attente d'autorisation").waitFor();
  await refusal.waitFor({ state: 'detached' });

  await authorize();
  // Refused because the number was never confirmed. The message offers the way to the screen where
  // that is done.
  await press(page, 'Confirmer mon numéro');
  await refusal.waitFor();
  await press(page, "Mon numéro n'est pas encore confirmé — y aller");
  await page.getByRole('heading', { name: 'Changer de numéro' }).waitFor();
  await press(page, 'Retour');
  await page.getByRole('heading', { name: 'Niveau 1' }).waitFor();
  // The refusal is not waiting on return, though it was still showing when the person left for the
  // other screen.
  expect(await refusal.count()).toBe(0);
});
