/*
 * Follows staff messages from the broadcast screen to the people who get them. A staff device
 * composes and sends, and a second device, signed in as a recipient, opens what arrived. Between
 * the two, the tests play what a screen can't do by itself: a reply that gets lost, and days that
 * pass for the scheduled job. All tests share the backend of `place`, so people and Pages made
 * earlier in the file are still there later.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { makePage, makeStaff } from '../person.ts';
import { button, faultyControls, openPlace, pick, press } from './browser.ts';

const place = openPlace();
/**
 * Takes the first visible match, because a text may stand on the screen more than once or in a
 * hidden part of it.
 */
const see = (page: Page, text: string | RegExp) =>
  page.getByText(text).filter({ visible: true }).first().waitFor();
const tab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true }).click();

const openBroadcasts = async () =>
  place.open(await makeStaff(place.backend), '/notifications/broadcast');

/**
 * The name is matched whole, so a search that also brings up similar names still leads to a single
 * button.
 */
async function find(page: Page, search: string, name: string) {
  await page.getByPlaceholder(search).fill(name);
  await page.getByRole('button', { name, exact: true }).click();
}

test('news to all Pages is checked, sent once, and read by who acts as one', async () => {
  const awa = await place.member('Awa Diop');
  const shop = await makePage(place.backend, awa, { name: 'Chez Awa' });
  await makePage(place.backend, awa, { name: 'Awa Studio', tier: 'PRO' });
  await makePage(place.backend, await place.member(), { name: 'Karité du Nord' });
  const page = await openBroadcasts();
  await page.getByPlaceholder('Rechercher une Page…').fill('Awa');
  for (const name of ['Chez Awa', 'Awa Studio']) {
    await press(page, name);
    await see(page, `Cible : ${name}`);
  }
  await tab(page, 'Tous les correspondants');
  expect(await button(page, 'Envoyer').isDisabled()).toBe(true);
  // Of the three Pages made above only Awa Studio has a paid tier, so this choice finds 1 and
  // "Tous" finds 3.
  await pick(page, 'Premium');
  await press(page, 'Vérifie avant envoi');
  await see(page, '1 correspondant(s) trouvé(s) avec ces réglages.');
  // What was found for others says nothing of these.
  await pick(page, 'Tous');
  await page.getByText('1 correspondant(s)').waitFor({ state: 'detached' });
  await press(page, 'Vérifie avant envoi');
  await see(page, '3 correspondant(s) trouvé(s) avec ces réglages.');

  await page.getByLabel('Message').fill('  Le marché ouvre samedi. ');
  await expect.poll(() => faultyControls(page)).toEqual([]);
  // The reply to the first try is lost.
  await page.route('**/rpc/admin_send_notification', async (route) => {
    // The backend does the sending, and only then does the page see its request fail. A second try
    // therefore repeats something that has already happened.
    await route.fetch();
    await route.abort();
  });
  await press(page, 'Envoyer');
  await see(page, 'Pages · Tous les correspondants');
  await press(page, 'Confirmer');
  await see(page, /connexion/i);
  await page.unroute('**/rpc/admin_send_notification');
  await press(page, 'Envoyer');
  await press(page, 'Confirmer');
  await see(page, 'Notification envoyée à 3 destinataire(s).');
  expect(await page.getByLabel('Message').inputValue()).toBe('');

  const owner = await place.open(awa, '/notifications', shop);
  const news = owner.getByRole('button', { name: /a un message pour vous/ });
  await news.first().waitFor();
  // Two entries here would mean that the second try sent the news again. Awa's other Page got the
  // news too, but this device acts as Chez Awa.
  expect(await news.count()).toBe(1);
  await news.click();
  await see(owner, 'Le marché ouvre samedi.');
});

test('a product is recommended to everybody, then again every day until it is gone', async () => {
  const seller = await place.member('Bintou');
  const reader = await place.member('Lectrice');
  const shop = await makePage(place.backend, seller, { name: 'Savons Bintou' });
  const { rows } = await place.backend.db.query<{ id: string }>(
    `insert into products (page_id, name) values ($1, 'Savon noir') returning id`,
    [shop],
  );
  const page = await openBroadcasts();
  const recommend = async () => {
    await find(page, 'Rechercher la Page source…', 'Savons Bintou');
    await pick(page, 'Article');
    await press(page, 'Savon noir');
    await page.getByLabel('Message qui sera envoyé').fill('Un savon à essayer');
  };
  await tab(page, 'Prospection');
  await tab(page, 'Profils');
  await tab(page, 'Tous les correspondants');
  await recommend();
  await press(page, 'Envoyer');
  await press(page, 'Confirmer');
  const sent = page.getByText(/Notification envoyée à \d+ destinataire/);
  await sent.waitFor();
  // Of the next one nothing was sent yet.
  await page.getByLabel('Message qui sera envoyé').pressSequentially(' !');
  await sent.waitFor({ state: 'detached' });

  const app = await place.open(reader, '/notifications');
  await app.getByRole('button', { name: /Un savon à essayer/ }).click();
  await app.getByRole('heading', { name: 'Savon noir' }).waitFor();

  await page.getByRole('switch', { name: 'Automatiser' }).click();
  await pick(page, '1 jour');
  await page.getByLabel("Nom de l'automatisation").fill('Relance Bintou');
  await press(page, "Enregistrer l'automatisation");
  await see(page, 'Automatisation enregistrée.');
  await see(page, 'En cours · 1 jour');
  await see(page, 'Jamais encore exécutée');

  // Runs the job as if the days had passed, with an hour to spare: 1 gives 25 hours and 2 gives
  // 49, so a daily automation is due each time however long the test itself takes.
  const afterDays = (days: number) =>
    place.backend.db.query(`select jobs.run_automations(now() + make_interval(hours => $1))`, [
      days * 24 + 1,
    ]);
  const reopen = async () => {
    await page.reload();
    await tab(page, 'Prospection');
  };
  await afterDays(1);
  await reopen();
  await see(page, /Dernière exécution.+\d destinataire/);
  // The product is only marked as deleted, between two runs: the first run still finds it, and the
  // second has to notice that it is gone.
  await place.backend.db.query('update products set deleted_at = now() where id = $1', [
    rows[0]!.id,
  ]);
  await afterDays(2);
  await reopen();
  await see(page, "L'article source n'existe plus");
  await press(page, 'Voir le détail de « Relance Bintou »');
  await see(page, 'Savons Bintou');
  await press(page, 'Fermer');
  await press(page, "Supprimer l'automatisation");
  await press(page, 'Confirmer');
  await see(page, /Supprimée le/);

  // The staff member who made the automation is told of the pause among their own notifications.
  await page.goto('/notifications');
  await see(page, /Automatisation.+Relance Bintou.+mise en pause/);
});
