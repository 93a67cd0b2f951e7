import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { makeNewcomer, makePage } from '../person.ts';
import { drawPhotos, faultyControls, holdBack, openPlace } from './browser.ts';
import { rememberSession } from './device.ts';
import { settled } from './settled.ts';

const place = openPlace();

const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true }).last();
const fill = (page: Page, name: string, text: string) =>
  page.getByRole('textbox', { name, exact: true }).fill(text);

test('a hairdresser opens a shop in one go, and finds it again', async () => {
  const owner = await place.member();
  const page = await place.device();
  await rememberSession(page, owner, '/switch-profile');
  await button(page, 'Créer une Page').click();
  await button(page, 'Boutique').click();

  await button(page, 'Créer la Page').click();
  await page.getByText('identifiant de Page invalide').waitFor();
  await fill(page, 'Nom de la Page (obligatoire)', 'Tresses de Nadège');
  await fill(page, 'Identifiant de la Page (obligatoire)', 'Tresses Nadège');
  await fill(page, 'Numéro (obligatoire)', '066123456');
  await fill(page, 'Ville (obligatoire)', 'Brazzaville');
  await button(page, 'Pays (obligatoire)').click();
  await button(page, /^Congo/).click();
  await expect.poll(() => faultyControls(page)).toEqual([]);
  // The connection fails right then, and what was typed is not lost.
  await page.context().setOffline(true);
  await button(page, 'Créer la Page').click();
  await button(page, 'Réessayer').click();
  await button(page, 'Réessayer').waitFor();
  await page.context().setOffline(false);
  await page.getByText('Ta Page est créée').waitFor();
  await page.getByText('« Tresses de Nadège » est prête').waitFor();
  await button(page, 'Voir ma Page').click();

  await page.getByText('Page - Boutique').waitFor();
  // The browser's own back does not lead into the steps again.
  await page.goBack();
  await button(page, 'Publier').waitFor();
  await page.goForward();
  await page.getByText('Page - Boutique').waitFor();
  await page.reload();
  await page.getByText('@tressesnadge').waitFor();
  await button(page, 'Accéder à la boutique').waitFor();
  await button(page, 'Gérer').click();
  await page.getByText('Bascule sur cette Page').waitFor();
  const address = page.url();
  await button(page, 'Devenir Tresses de Nadège').click();
  await button(page, 'Codes promo').waitFor();
  expect(page.url()).toBe(address);
  await expect.poll(() => faultyControls(page)).toEqual([]);
});

test('an account with all its Pages is led to the plans', async () => {
  const owner = await place.member();
  for (const name of ['Une', 'Deux']) await makePage(place.backend, owner, { name });
  const page = await place.device();
  await rememberSession(page, owner, '/page/category');
  await page.getByText('Limite de Pages atteinte').waitFor();
  await button(page, 'Voir les formules Premium').click();
  await page.getByText('Tu as atteint la limite de Pages de ton palier actuel.').waitFor();
});

test('a team grows by invitation, each with their own rights, and ends with the Page', async () => {
  const [owner, friend] = [await place.member(), await place.member('Prisca Loemba')];
  const id = await makePage(place.backend, owner, { name: 'Institut Perle', tier: 'PRO' });
  const hers = await place.device();
  const theirs = await place.device();
  await rememberSession(theirs, friend, `/page/${id}/manage`);
  await theirs.getByText("Tu n'as pas la permission de gérer cette Page.").waitFor();

  await rememberSession(hers, owner, `/page/${id}/manage/members`);
  await button(hers, 'Devenir Institut Perle').click();
  await hers.getByText("1 / 5 membres d'équipe").waitFor();
  await button(hers, 'Inviter un membre').click();
  await hers.getByRole('searchbox').fill('prisca');
  await button(hers, /Prisca Loemba/).click();
  await button(hers, 'Modérateur·rice').click();
  await hers.getByText('Invitation envoyée').waitFor();
  await hers.getByText("2 / 5 membres d'équipe").filter({ visible: true }).waitFor();

  await theirs.goto('/pages');
  await button(theirs, '1 invitation en attente').click();
  await button(theirs, 'Accepter').click();
  await theirs.getByText('Aucune invitation en attente.').waitFor();
  await theirs.goto(`/page/${id}/manage`);
  await button(theirs, 'Devenir Institut Perle').click();
  await button(theirs, 'Membres').waitFor();
  for (const name of ['Vérification', 'Supprimer la page']) {
    expect(await theirs.getByRole('button', { name }).count()).toBe(0);
  }

  await hers.goto(`/page/${id}/manage/members`);
  await button(hers, 'Retirer ce membre').click();
  await button(hers, 'Supprimer').click();
  await hers.getByText("1 / 5 membres d'équipe").waitFor();
  await theirs.getByText("Tu n'as pas la permission de gérer cette Page.").waitFor();

  await hers.goto(`/page/${id}/manage`);
  await button(hers, 'Supprimer la page').click();
  await expect.poll(() => button(hers, 'Supprimer').isDisabled()).toBe(true);
  await hers.getByRole('textbox').last().fill(' Institut Perle ');
  await button(hers, 'Supprimer').click();
  await hers.waitForURL((url) => url.pathname === '/');
  // She is herself again: nothing is written in the name of a Page that is gone.
  await expect
    .poll(() => hers.evaluate(() => localStorage.getItem('dedevav:activeIdentity')))
    .toBe(null);
});

test('a form opens with what a colleague has saved since', async () => {
  const owner = await place.member();
  const id = await makePage(place.backend, owner, { name: 'Institut Perle' });
  const page = await place.device();
  await rememberSession(page, owner, `/page/${id}/manage`);
  await button(page, 'Devenir Institut Perle').click();
  await button(page, 'Modifier les informations').waitFor();
  await place.backend.db.query(`update pages set description = 'Soins doux' where id = $1`, [id]);
  // Long enough for what was read before to count as old.
  await page.waitForTimeout(2100);
  await button(page, 'Modifier les informations').click();
  const description = page.getByRole('textbox', { name: 'Description' });
  await description.waitFor();
  await expect.poll(() => description.inputValue()).toBe('Soins doux');

  // Saving undoes nothing that a colleague changes while it is open.
  await place.backend.db.query(`update pages set email = 'perle@example.com' where id = $1`, [id]);
  await fill(page, 'Nom', 'Institut Perle Noire');
  await button(page, 'Enregistrer').click();
  await page.getByRole('heading', { name: 'Institut Perle Noire' }).waitFor();
  const { rows } = await place.backend.db.query('select email from pages where id = $1', [id]);
  expect(rows).toEqual([{ email: 'perle@example.com' }]);
});

test('an invitation that was accepted meanwhile is not taken back', async () => {
  const [owner, friend] = [await place.member(), await place.member('Prisca Loemba')];
  const id = await makePage(place.backend, owner, { tier: 'PRO' });
  await place.backend.db.query(
    `insert into page_members (page_id, account_id, role) values ($1, $2, 'ADMIN')`,
    [id, friend.id],
  );
  const page = await place.open(owner, `/page/${id}/manage/members`, id);
  const cancel = button(page, "Annuler l'invitation");
  await cancel.waitFor();
  await friend.client.rpc('accept_page_invitation', { p_page_id: id });
  await cancel.click();
  await page.getByText("cette personne fait partie de l'équipe").waitFor();
  await button(page, 'Retirer ce membre').waitFor();
});

test('two invitations are taken back, though the first answer is late', async () => {
  const owner = await place.member();
  const id = await makePage(place.backend, owner, { tier: 'PRO' });
  for (const name of ['Prisca', 'Grâce']) {
    await place.backend.db.query(
      `insert into page_members (page_id, account_id, role) values ($1, $2, 'ADMIN')`,
      [id, (await place.member(name)).id],
    );
  }
  const page = await place.open(owner, `/page/${id}/manage/members`, id);
  const cancels = page.getByRole('button', { name: "Annuler l'invitation" });
  const held: (() => void)[] = [];
  await page.route('**/rest/v1/page_members?*', async (route) => {
    if (route.request().method() === 'DELETE') {
      await new Promise<void>((resolve) => held.push(resolve));
    }
    await route.continue();
  });
  await cancels.first().click();
  await cancels.last().click();
  await expect.poll(() => held.length).toBe(2);
  for (const letGo of held) letGo();
  await expect.poll(() => cancels.count()).toBe(0);
});

test('a visitor follows a Page although the network failed twice', async () => {
  const [owner, visitor] = [await place.member(), await place.member()];
  const id = await makePage(place.backend, owner, { name: 'Institut Perle' });
  const page = await place.device();
  await page.route('**/rest/v1/follows?*', (route) => route.abort());
  await rememberSession(page, visitor, `/page/${id}`);
  await button(page, 'Suivre').click();
  await page.getByText('Connexion').or(page.getByText('réseau')).first().waitFor();
  await page.unroute('**/rest/v1/follows?*');
  // Followed this time, but the answer is lost.
  let isLost = false;
  await page.route('**/rest/v1/follows', async (route) => {
    await route.fetch();
    await route.abort();
    isLost = true;
  });
  await button(page, 'Suivre').click();
  await expect.poll(() => isLost).toBe(true);
  await page.unroute('**/rest/v1/follows');
  await button(page, 'Suivre').click();
  await button(page, 'Abonné·e').waitFor();
  expect(
    (await place.backend.db.query('select from follows where target_page_id = $1', [id])).rows,
  ).toHaveLength(1);
});

test('a follow code is made, paused, and counts who comes by it', async () => {
  const owner = await place.member();
  const id = await makePage(place.backend, owner, { name: 'Institut Perle' });
  const page = await place.device();
  await rememberSession(page, owner, `/page/${id}/manage/follow-code`);
  await button(page, 'Devenir Institut Perle').click();
  await page.getByRole('textbox').fill('Instagram');
  await button(page, 'Créer un code').click();
  await page.getByText('1 / 1 codes utilisés').waitFor();
  await page.getByText('Instagram', { exact: true }).waitFor();
  const code = (await page.getByText(/^[A-Z0-9]{6}$/).textContent())!;

  const enterCode = async () => {
    const newcomer = await place.open(await makeNewcomer(place.backend));
    await newcomer.getByLabel('Code Follow').fill(code.toLowerCase());
    await button(newcomer, 'Vérifier').click();
    return newcomer;
  };
  const hers = await enterCode();
  await hers.getByText('Tu vas suivre Institut Perle').waitFor();
  await hers.getByLabel("Nom d'affichage").fill('Prisca Loemba');
  await hers.getByLabel('Identifiant public').fill('prisca.l');
  await hers.getByLabel('Ton numéro de téléphone').fill('061234567');
  await hers.getByRole('radio', { name: 'Féminin' }).click();
  await button(hers, 'Pays').click();
  await button(hers, 'Cameroun').click();
  await button(hers, 'Créer mon profil').click();
  await hers.getByText("Aucune publication pour l'instant").waitFor();

  await page.reload();
  await button(page, 'Mettre en pause').click();
  await page.getByText('Profils créés : 1 · Abonnées : 1').waitFor();
  await page.getByText('En pause', { exact: true }).waitFor();
  await page.getByText('Prisca Loemba').waitFor();
  await page.getByText('Abonnée', { exact: true }).waitFor();
  await (await enterCode()).getByText("Ce code n'existe pas").waitFor();
  await button(page, 'Voir les formules').waitFor();
  await expect.poll(() => faultyControls(page)).toEqual([]);

  // The plan ends while its owner looks at the code.
  await place.backend.db.query(
    `update tier_limits set "values" = "values" || '{"FREE": 0}' where limit_key = 'FOLLOW_CODES'`,
  );
  await button(page, 'Reprendre').click();
  await page.getByText('Suspendu', { exact: true }).waitFor();
  await page.getByText('il ne peut pas être réactivé', { exact: false }).waitFor();
});

test('a brand sees what visitors do while they do it', async () => {
  const [owner, visitor] = [await place.member(), await place.member()];
  const id = await makePage(place.backend, owner, {
    name: 'Ndolo Beauté',
    category: 'MARQUE',
    tier: 'BRAND',
  });
  const { rows } = await place.backend.db.query<{ id: string }>(
    `insert into products (page_id, name, price_amount) values ($1, 'Sérum éclat', 5000) returning id`,
    [id],
  );
  const page = await place.device();
  await rememberSession(page, owner, `/page/${id}/manage/rt-insights`);
  await button(page, 'Devenir Ndolo Beauté').click();
  await page.getByRole('heading', { name: 'RO Rededuze' }).waitFor();
  await page.getByText("Aucun évènement pour l'instant").waitFor();

  const guest = await place.device();
  await rememberSession(guest, visitor, `/produit/${rows[0]!.id}`);
  await button(guest, /Ajouter au panier/).click();
  await button(page, 'Vue produit 1').waitFor();
  await button(page, 'Ajout au panier 1').waitFor();
  await page.getByText('Quantité : 1').waitFor();
  await button(page, 'Vue produit 1').click();
  await page.getByText('1 résultat').waitFor();
  await expect.poll(() => faultyControls(page)).toEqual([]);

  await place.backend.db.query(
    `insert into page_events (page_id, event_type) select $1, 'PAGE_VIEW' from generate_series(1, 20)`,
    [id],
  );
  await button(page, 'Page suivante').click();
  await page.getByText('Page 2 sur 3').waitFor();
  // Another order begins at its first page, and so does the way back.
  await button(page, "Tri : plus récent d'abord").click();
  await page.getByText('Page 1 sur 3').waitFor();
  await button(page, "Tri : plus ancien d'abord").click();
  await button(page, "Tri : plus récent d'abord").waitFor();
  await page.getByText('Page 1 sur 3').waitFor();

  await place.backend.db.query(`update pages set subscription_tier = 'BUSINESS' where id = $1`, [
    id,
  ]);
  await page.reload();
  await page.getByText("Réservé à l'abonnement Marque").waitFor();
});

test('a professional opens a result that somebody shared, as long as it is shared', async () => {
  const [owner, client] = [await place.member(), await place.member()];
  const { db } = place.backend;
  const id = await makePage(place.backend, owner, { name: 'Dr Perle', category: 'PROFESSIONNEL' });
  await db.query(
    `with scan as (
       insert into product_authenticity_scans
         (account_id, storage_path, decision, confidence, verification_tier, quality)
       values ($1, 'a.jpg', 'AUTHENTIC', 0.9, 'N0', 'GO') returning id)
     insert into scanner_share_codes (code, authenticity_scan_id, include_photos, expires_at)
     select 'ABCDE23456', id, false, now() + interval '1 day' from scan`,
    [client.id],
  );
  const page = await place.device();
  await rememberSession(page, owner, `/page/${id}/manage/pro-space`);
  await button(page, 'Devenir Dr Perle').click();
  await fill(page, 'Code de partage', 'zzzzz 23456');
  await button(page, 'Voir le résultat').click();
  await page.getByText('Ce code est invalide ou expiré').waitFor();
  await fill(page, 'Code de partage', 'abcde-23456');
  await expect.poll(() => page.getByRole('textbox').inputValue()).toBe('ABCDE-23456');
  await button(page, 'Voir le résultat').click();
  await page.waitForURL('**/product-authenticity/shared');
  await page.goBack();
  await button(page, /Vérification de produit.*Consulté le/).waitFor();

  await db.query('update scanner_share_codes set is_enabled = false');
  await page.reload();
  await page.getByText('Plus accessible').waitFor();
  await expect.poll(() => faultyControls(page)).toEqual([]);
});

test('a Page keeps its former photos, and what was not changed', async () => {
  const owner = await place.member();
  const id = await makePage(place.backend, owner, { name: 'Dr Perle' });
  const { db } = place.backend;
  await db.query(
    `update pages set description = 'Sur rendez-vous', phone = '06 612 34 56', avatar_url = 'profile-media/old.jpg' where id = $1`,
    [id],
  );
  const stored = async () =>
    (
      await db.query<{ name: string; description: string; phone: string; avatar_url: string }>(
        'select name, description, phone, avatar_url from pages where id = $1',
        [id],
      )
    ).rows[0]!;
  const page = await place.device();
  await rememberSession(page, owner, `/page/${id}/manage/edit`);
  await button(page, 'Devenir Dr Perle').click();
  await fill(page, 'Nom', 'P');
  await button(page, 'Enregistrer').click();
  await page.getByText('nom de Page trop court').waitFor();
  await fill(page, 'Nom', 'Docteure Perle');
  const chooser = page.waitForEvent('filechooser');
  await button(page, 'Photo de profil').click();
  await (await chooser).setFiles(await drawPhotos(page, 1));
  await button(page, 'Enregistrer').click();
  await page.getByRole('heading', { name: 'Docteure Perle' }).waitFor();
  // Whoever acts as the Page does so by its new name.
  await expect
    .poll(() => page.evaluate(() => localStorage.getItem('dedevav:activeIdentity')))
    .toContain('Docteure Perle');
  const { avatar_url, ...rest } = await stored();
  expect(rest).toEqual({
    name: 'Docteure Perle',
    description: 'Sur rendez-vous',
    phone: '06 612 34 56',
  });
  expect(avatar_url).toMatch(/^profile-media\/.+jpe?g$/);

  await button(page, 'Voir la Page').click();
  await button(page, 'Photo de profil').click();
  await button(page, 'Photo suivante').click();
  await button(page, 'Options de la photo').click();
  await button(page, 'Définir comme photo actuelle').click();
  await expect.poll(async () => (await stored()).avatar_url).toBe('profile-media/old.jpg');
  const { rows } = await db.query(
    'select photo_url from page_photo_history where page_id = $1 and deleted_at is null',
    [id],
  );
  expect(rows).toEqual([{ photo_url: avatar_url }]);
});

test('a question about a former photo is about that one, though others go meanwhile', async () => {
  const owner = await place.member();
  const id = await makePage(place.backend, owner);
  const { db } = place.backend;
  await db.query(`update pages set avatar_url = 'profile-media/0.jpg' where id = $1`, [id]);
  await db.query(
    `insert into page_photo_history (page_id, kind, photo_url, created_at)
     select $1, 'avatar', 'profile-media/' || n || '.jpg', now() - n * interval '1 day' from generate_series(1, 4) n`,
    [id],
  );
  const page = await place.open(owner, `/page/${id}`, id);
  await button(page, 'Photo de profil').click();
  const remove = async () => {
    await button(page, 'Options de la photo').click();
    await button(page, 'Supprimer cette ancienne photo').click();
  };
  await button(page, 'Photo suivante').click();
  const letGo = await holdBack(page, '**/rest/v1/page_photo_history*');
  await remove();
  await button(page, 'Supprimer').click();
  await button(page, 'Photo suivante').click();
  await remove();
  letGo();
  const left = async () =>
    (
      await db.query<{ photo_url: string }>(
        'select photo_url from page_photo_history where page_id = $1 and deleted_at is null order by photo_url',
        [id],
      )
    ).rows.map(({ photo_url }) => photo_url.match(/\d/)![0]);
  await expect.poll(left).toEqual(['2', '3', '4']);
  await settled(page);
  await button(page, 'Supprimer').click();
  await expect.poll(left).toEqual(['3', '4']);
});
