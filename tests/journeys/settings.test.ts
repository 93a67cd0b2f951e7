import { expect, test } from 'vitest';
import { publishPost } from '../person.ts';
import { button, faultyControls, openPlace, press } from './browser.ts';

const place = openPlace();

test('what a person sets holds at their next visit', async () => {
  const person = await place.member();
  const page = await place.open(person, '/settings');
  await press(page, 'Confidentialité');
  await page.getByRole('radio', { name: 'Mes ami·es uniquement' }).first().click();
  await press(page, 'Retour');
  await press(page, 'Aide et assistance');
  await page.getByRole('heading', { name: 'Support client' }).waitFor();
  await press(page, 'Retour');
  await press(page, 'Notifications');
  const pushes = page.getByRole('switch', { name: 'Messages', exact: true });
  await pushes.click();
  await page.getByRole('switch', { name: 'Annonces par e-mail' }).click();
  await expect.poll(() => faultyControls(page)).toEqual([]);

  const { db } = place.backend;
  const settings = async () =>
    (
      await db.query(
        `select allow_messages_from, email_announcements, theme, language, (
           select count(*)::int from notification_preferences p
           where p.account_id = s.account_id and not enabled) as off
         from account_settings s where account_id = $1`,
        [person.id],
      )
    ).rows[0];
  const chosen = { allow_messages_from: 'FRIENDS_ONLY', email_announcements: false, off: 3 };
  await expect.poll(settings).toEqual({ ...chosen, theme: null, language: null });
  await page.reload();
  await expect.poll(() => pushes.getAttribute('aria-checked')).toBe('false');

  await press(page, 'Retour');
  await press(page, 'Thème');
  await page.getByRole('radio', { name: 'Sombre' }).click();
  await press(page, 'Retour');
  await press(page, 'Langue');
  await page.getByRole('radio', { name: 'English' }).click();
  await page.getByText('This language applies to the whole app').waitFor();
  await expect.poll(settings).toEqual({ ...chosen, theme: 'dark', language: 'en' });
});

test('a choice that is not saved goes back, and says so', async () => {
  const page = await place.open(await place.member(), '/settings/privacy');
  const friends = page.getByRole('radio', { name: 'Mes ami·es uniquement' }).first();
  await friends.waitFor();
  await page.route(/account_settings/, (route) =>
    route.request().method() === 'POST'
      ? route.fulfill({ status: 500, json: {} })
      : route.continue(),
  );
  await friends.click();
  await page.getByRole('alert').waitFor();
  await expect.poll(() => friends.getAttribute('aria-checked')).toBe('false');
});

test('a person reads and copies what is held about them', async () => {
  const person = await place.member('Awa');
  await place.backend.db.query(
    `insert into beauty_profiles (account_id, concerns) values ($1, '{Taches,Éclat}')`,
    [person.id],
  );
  const page = await place.open(person, '/settings');
  await press(page, 'Mes données');
  await button(page, 'Générer mon export').waitFor();
  expect(await page.getByText('Dernier export').count()).toBe(0);
  await press(page, 'Générer mon export');
  await page.getByText('Taches, Éclat').waitFor();
  await page.getByText("Vérifications d'authenticité (0)").waitFor();
  await expect.poll(() => faultyControls(page)).toEqual([]);
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
  await press(page, 'Copier en JSON');
  await button(page, 'Copié dans le presse-papiers').waitFor();
  const copied = JSON.parse(await page.evaluate(() => navigator.clipboard.readText()));
  expect(copied).toMatchObject({ profile: { display_name: 'Awa' }, skin_analyses: [] });
  await page.reload();
  await page.getByText('Dernier export').waitFor();
});

test('a post is reported with a reason, and its reader is back in the feed that they left', async () => {
  const [reader, author] = [await place.member(), await place.member('Bob')];
  const id = await publishPost(author, 'Achetez mes followers');
  const page = await place.open(reader);
  await page.getByText('Bob', { exact: true }).click();
  await page.getByText('Texte', { exact: true }).click();
  await page.getByText('Achetez mes followers').filter({ visible: true }).click();
  await button(page, "Plus d'options").filter({ visible: true }).click();
  await press(page, 'Signaler la publication');
  await press(page, 'Spam ou publicité non désirée');
  await page.getByText('Signalement envoyé').waitFor();
  const { rows } = await place.backend.db.query(
    'select target_id, reason_code from reports where reporter_account_id = $1',
    [reader.id],
  );
  expect(rows).toEqual([{ target_id: id, reason_code: 'SPAM' }]);
  await button(page, 'Continuer').click();
  await page.waitForURL((url) => url.pathname === '/');
  const feeds = page.getByRole('button', { name: 'Accueil', exact: true, includeHidden: true });
  expect(await feeds.count()).toBe(1);
});

test('a visitor reads the privacy policy, and goes on to the start page', async () => {
  const page = await place.device();
  await page.goto('/privacy-policy');
  await page.getByText(/^Dernière mise à jour/).waitFor();
  await press(page, 'Retour');
  await page.waitForURL((url) => url.pathname === '/');
});
