/*
 * Follows a question to the support from both ends: the help answers, the form, the page of the
 * request and the queue where staff handle it. Status changes have to show up on pages that are
 * already open, so the tests mostly wait on them without reloading. Requests to
 * `submit_support_ticket` are aborted or held back to see what the form does with a failure or a
 * late reply.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { makeStaff } from '../person.ts';
import { button, drawPhotos, faultyControls, holdBack, openPlace, press } from './browser.ts';

const place = openPlace();

const shown = (page: Page, text: string | RegExp) => page.getByText(text).first().waitFor();

async function addPhoto(page: Page): Promise<void> {
  // Listening has to begin before the click, or the chooser could open unnoticed; it is awaited
  // only afterwards.
  const chooser = page.waitForEvent('filechooser');
  await button(page, 'Ajouter une photo').last().click();
  await (await chooser).setFiles(await drawPhotos(page, 1));
}

test('whoever finds no answer writes to the support, and follows what becomes of it', async () => {
  const person = await place.member();
  const page = await place.open(person, '/');
  await press(page, 'Support client');
  const question = 'Comment supprimer mon compte ?';
  await press(page, 'Comment créer une Page ou une boutique ?');
  await press(page, question);
  await shown(page, /tout en bas/);
  // Opening the second question closes the first, so a phrase from the earlier answer has to go.
  await expect.poll(() => page.getByText('suis les étapes').count()).toBe(0);
  await expect.poll(() => faultyControls(page)).toEqual([]);
  await button(page, 'Signaler un problème').last().click();

  await shown(page, `À propos de : ${question}`);
  await page.getByLabel('Titre').fill('  Je ne trouve pas le bouton ');
  // Spaces alone do not count as a description, so sending stays blocked.
  await page.getByLabel('Description').fill('   ');
  await expect.poll(() => button(page, 'Envoyer').isDisabled()).toBe(true);
  await page.getByLabel('Description').fill('Il manque sur mon écran.');
  await addPhoto(page);
  // The first photo must be in place before the second is added. With two, the button for adding
  // disappears, as that is the most a request takes.
  await button(page, 'Retirer cette photo').waitFor();
  await addPhoto(page);
  await button(page, 'Ajouter une photo').first().waitFor({ state: 'detached' });
  expect(await button(page, 'Retirer cette photo').count()).toBe(2);
  await expect.poll(() => faultyControls(page)).toEqual([]);

  // What failed keeps the form, and the photos are not sent again.
  const uploads: string[] = [];
  page.on('request', (request) => {
    if (request.method() === 'POST' && request.url().includes('/object/support-media/'))
      uploads.push(request.url());
  });
  // Only the call that files the ticket fails; the uploads before it go through. That is the case
  // in which a second try could send the photos twice.
  await page.route('**/rpc/submit_support_ticket', (route) => route.abort());
  await press(page, 'Envoyer');
  await page.getByRole('alert').waitFor();
  await page.unroute('**/rpc/submit_support_ticket');
  await press(page, 'Envoyer');
  await page.getByRole('heading', { name: 'Ta demande' }).waitFor();
  // Two photos over two attempts: uploading them again would give 4.
  expect(uploads).toHaveLength(2);
  await shown(page, 'En attente');
  await expect.poll(() => button(page, 'Photo en taille réelle').count()).toBe(2);

  const address = page.url();
  // There is no condition, because this is the file's first test and its ticket is the only one so
  // far.
  await place.backend.db.query(`update support_tickets set status = 'IN_PROGRESS'`);
  await shown(page, 'En cours de traitement');
  await press(page, 'Retour');
  await page.getByRole('heading', { name: 'Support client' }).waitFor();

  // The address of a request is no key to it: another member is told that it cannot be found.
  const other = await place.open(await place.member(), new URL(address).pathname);
  await shown(other, 'Cette demande est introuvable.');
});

test('a ticket that arrives after its author has left takes them nowhere', async () => {
  const page = await place.open(await place.member(), '/support');
  await button(page, 'Signaler un problème').first().click();
  await page.getByLabel('Titre').fill('Lent');
  await page.getByLabel('Description').fill('Très lent.');
  const letGo = await holdBack(page, '**/rpc/submit_support_ticket');
  await press(page, 'Envoyer');
  await press(page, 'Retour');
  await page.getByRole('heading', { name: 'Support client' }).waitFor();
  // Set up before the reply is let go, which could otherwise arrive before anyone listens for it.
  const answered = page.waitForResponse('**/rpc/submit_support_ticket');
  letGo();
  await answered;
  // A wrong jump would come shortly after the reply, and there is nothing to wait for when none
  // comes. Half a second gives it the time to happen.
  await page.waitForTimeout(500);
  await page.getByRole('heading', { name: 'Support client' }).waitFor();
});

test('the rules lead to the support, which shows the tour of the home screen once more', async () => {
  const page = await place.open(await place.member(), '/content-rules');
  await page.getByRole('heading', { name: 'Les photos de tes produits' }).waitFor();
  await expect.poll(() => faultyControls(page)).toEqual([]);
  await press(page, 'Une question ? Écris-nous');
  await press(page, "Revoir la visite de l'accueil");
  await press(page, 'Suivant');
  await press(page, "C'est parti");
  await page.reload();
  // Once this button is there the home screen is drawn, and a tour that started again would show
  // its own button too.
  await button(page, 'Support client').waitFor();
  expect(await button(page, 'Suivant').count()).toBe(0);
});

test('staff and the author of a ticket see at once what the other does', async () => {
  const staff = await place.open(await makeStaff(place.backend, 'SUPPORT'), '/support/queue');
  await staff.getByRole('heading', { name: 'Tickets de support' }).waitFor();
  // The search is typed in lower case before the ticket exists. It stays in force, so the new
  // ticket has to match it when it arrives.
  await staff.getByPlaceholder(/Rechercher un ticket/).fill('nadège');
  await shown(staff, 'Aucun dossier ouvert.');

  // A topic that the app does not know is left out of the form instead of being shown as it was
  // given.
  const author = await place.open(await place.member('Nadège'), '/report?topicKey=No+topic');
  await author.getByLabel('Titre').fill('Code jamais reçu');
  await author.getByLabel('Description').fill('Depuis ce matin.');
  expect(await author.getByText('À propos de').count()).toBe(0);
  await press(author, 'Envoyer');
  await shown(author, 'En attente');

  await staff.getByRole('button', { name: /Code jamais reçu/ }).click();
  await shown(staff, 'Depuis ce matin.');
  await expect.poll(() => faultyControls(staff)).toEqual([]);
  await press(staff, 'En cours de traitement');
  await shown(author, 'En cours de traitement');
  await press(staff, 'Résolue');
  await shown(author, 'Résolue');
  await press(staff, 'Retour');
  // A resolved ticket leaves the open ones and is found again under its own status.
  await shown(staff, 'Aucun dossier ouvert.');
  await press(staff, 'Résolue');
  await staff.getByRole('button', { name: /Code jamais reçu/ }).waitFor();

  await author.goto('/notifications');
  await author.getByRole('button', { name: /demande de support est résolue/ }).click();
  await author.getByRole('heading', { name: 'Ta demande' }).waitFor();
});
