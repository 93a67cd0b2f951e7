import { expect, test } from 'vitest';
import { befriend, makePage, publishPost } from '../person.ts';
import { button, drawPhotos, faultyControls, openPlace } from './browser.ts';
import { rememberSession, sessionOf } from './device.ts';
import { settled } from './settled.ts';

const place = openPlace();
const query = async (sql: string, params: unknown[]) =>
  (await place.backend.db.query(sql, params)).rows;

test('two people become friends, and show their friends to friends only', async () => {
  const [ana, bob, cara] = [
    await place.member('Ana'),
    await place.member('Bob'),
    await place.member('Cara'),
  ];
  const anas = await place.open(ana, `/account/${bob.id}`);
  await button(anas, 'Ajouter en ami').click();
  await anas.getByText('Demande envoyée').waitFor();
  await expect.poll(() => faultyControls(anas)).toEqual([]);

  const bobs = await place.open(bob, '/messages');
  await bobs.getByText('Demandes de message | Ami·es').click();
  await bobs.getByText("Demande d'ami·e", { exact: true }).waitFor();
  await button(bobs, 'Accepter').click();
  await bobs.getByText("Aucune demande de message ou d'ami·e en attente.").waitFor();

  await anas.goto('/profile');
  const friends = anas.getByRole('button', { name: 'Ami·es, 1' });
  await expect.poll(() => friends.textContent()).toBe('1Ami·e');
  await friends.click();
  await anas.getByRole('button', { name: 'Bob' }).waitFor();

  await anas.goto('/settings/privacy');
  await anas
    .getByRole('radiogroup', { name: "Qui peut voir ma liste d'ami·es" })
    .getByRole('radio', { name: 'Mes ami·es uniquement' })
    .click();
  await expect
    .poll(() =>
      query(`select friends_list_visibility as seen from account_settings where account_id = $1`, [
        ana.id,
      ]),
    )
    .toEqual([{ seen: 'FRIENDS' }]);
  const caras = await place.open(cara, `/account/${ana.id}`);
  await caras.getByRole('button', { name: 'Ami·es, 1' }).click();
  await caras.getByText("Cette liste d'ami·es n'est pas visible.").waitFor();
});

test('a finger that presses again does not undo what it has just done', async () => {
  const [ana, bob] = [await place.member('Ana'), await place.member('Bob')];
  await bob.client.rpc('send_friend_request', { p_target_account_id: ana.id });
  const page = await place.open(ana, `/account/${bob.id}`);
  const { x, y } = (await button(page, 'Accepter').boundingBox())!;
  // The button that ends a friendship comes right there.
  for (let tap = 0; tap < 4; tap++) {
    await page.mouse.click(x + 10, y + 10);
    await page.waitForTimeout(150);
  }
  await button(page, 'Retirer cet ami').waitFor();
  await settled(page);
  expect(
    await query('select status from friendships where $1 in (account_a_id, account_b_id)', [
      ana.id,
    ]),
  ).toEqual([{ status: 'ACCEPTED' }]);
});

test('a person edits their profile', async () => {
  const me = await place.member('Ana');
  await query(`update profiles set country = 'Congo' where account_id = $1`, [me.id]);
  await query(
    `insert into profile_photos (account_id, avatar_url) values ($1, 'profile-media/old.jpg')`,
    [me.id],
  );
  const page = await place.open(me, '/profile');
  await button(page, 'Modifier le profil').first().click();
  const field = (name: string) => page.getByRole('textbox', { name });
  await field('Ville').fill('P1ointe-Noire');
  await expect.poll(() => field('Ville').inputValue()).toBe('Pointe-Noire');
  await field('Nom affiché').fill('A');
  await button(page, 'Enregistrer').click();
  await page.getByText("nom d'affichage trop court").waitFor();

  // Coming back to the window reads the profile again, behind the form, with a new token.
  const isRefresh = '**/auth/v1/token*';
  await page.route(isRefresh, (route) => route.fulfill({ json: sessionOf(me) }));
  const refreshed = page.waitForResponse(isRefresh);
  await page.evaluate(() => {
    const key = Object.keys(localStorage).find((name) => name.endsWith('-auth-token'))!;
    const session = JSON.parse(localStorage.getItem(key)!);
    localStorage.setItem(key, JSON.stringify({ ...session, expires_at: Date.now() / 1000 }));
    document.dispatchEvent(new Event('visibilitychange', { bubbles: true }));
  });
  await refreshed;
  await field('Nom affiché').fill('Ana Mbemba');
  await expect.poll(() => field('Ville').inputValue()).toBe('Pointe-Noire');
  const chooser = page.waitForEvent('filechooser');
  await button(page, 'Photo de profil').click();
  await (await chooser).setFiles(await drawPhotos(page, 1));

  // The photo is saved before the rest fails. The second try must not archive the old one again.
  const isSave = (url: URL) => /rest\/v1\/profiles/.test(url.pathname);
  await page.route(isSave, (route) =>
    route.request().method() === 'PATCH'
      ? route.fulfill({ status: 500, body: '{}' })
      : route.fallback(),
  );
  await button(page, 'Enregistrer').dblclick();
  await page.getByRole('alert').waitFor();
  await page.unroute(isSave);
  await button(page, 'Enregistrer').click();
  await page.getByText('Pointe-Noire, Congo').waitFor();
  await page.getByRole('heading', { name: 'Ana Mbemba' }).waitFor();
  expect(
    await query(`select photo_url from profile_photo_history where account_id = $1`, [me.id]),
  ).toEqual([{ photo_url: 'profile-media/old.jpg' }]);
});

test('a form never saves over what could not be read', async () => {
  const me = await place.member();
  await query(`insert into beauty_profiles (account_id, concerns) values ($1, '{Éclat}')`, [me.id]);
  const page = await place.device();
  await page.route(/beauty_profiles/, (route) => route.fulfill({ status: 500, body: '{}' }));
  await rememberSession(page, me, '/beauty-profile-edit');
  await button(page, 'Réessayer').waitFor();
  expect(await button(page, 'Enregistrer').count()).toBe(0);

  await page.unroute(/beauty_profiles/);
  await button(page, 'Réessayer').click();
  await button(page, 'Sèche').click();
  const tags = page.getByRole('textbox', { name: 'Mots-clés' });
  await tags.fill('Taches,');
  await page.keyboard.type('Aloé');
  await page.keyboard.press('Enter');
  await page.keyboard.type('Argan');
  await page.getByRole('switch', { name: /Type de peau/ }).click();
  await page.getByRole('textbox', { name: 'JJ' }).fill('31');
  await page.getByRole('textbox', { name: 'MM' }).fill('2');
  await page.getByRole('textbox', { name: 'AAAA' }).fill('1990');
  await expect.poll(() => faultyControls(page)).toEqual([]);
  await button(page, 'Enregistrer').click();
  await page.getByText("Cette date n'est pas valide.").waitFor();
  await page.getByRole('textbox', { name: 'JJ' }).fill('7');
  await button(page, 'Enregistrer').click();
  await expect
    .poll(() => query(`select skin_type, concerns, birthdate::text from beauty_profiles`, []))
    .toEqual([
      { skin_type: 'DRY', concerns: ['Éclat', 'Taches', 'Aloé', 'Argan'], birthdate: '1990-02-07' },
    ]);

  const other = await place.open(await place.member(), `/account/${me.id}`);
  await other.getByText('7 févr.').waitFor();
  await other.getByText('Sèche').waitFor();
  expect(await other.getByText('Taches').count()).toBe(0);
});

test('who is blocked can neither write nor ask, and is let back', async () => {
  const [ana, bob] = [await place.member('Ana'), await place.member('Bob')];
  await befriend(place.backend, ana, bob);
  const bobs = await place.open(bob, '/friends');
  await bobs.getByRole('button', { name: 'Ana' }).click();
  await button(bobs, "Plus d'options").click();
  await button(bobs, 'Bloquer').click();
  await bobs.getByText('Ce compte a été bloqué.').waitFor();
  await button(bobs, 'Retour').last().click();
  await bobs.getByText("Aucun·e ami·e pour l'instant.").waitFor();

  const anas = await place.open(ana, `/account/${bob.id}`);
  await button(anas, 'Ajouter en ami').click();
  await anas.getByText("Cette demande d'ami n'est pas possible.").waitFor();
  await button(anas, 'Message').click();
  await anas.getByText('Ce compte ou cette Page ne peut pas recevoir de message.').waitFor();
  expect(new URL(anas.url()).pathname).toBe(`/account/${bob.id}`);

  await bobs.goto('/blocked');
  await bobs.getByRole('button', { name: 'Ana' }).waitFor();
  await button(bobs, 'Débloquer').click();
  await bobs.getByText('Aucun compte ou Page bloqué.').waitFor();
});

test('a person deletes a post, and sees what is left of their photos', async () => {
  const me = await place.member('Ana');
  await publishPost(me, 'Adieu');
  await query(
    `insert into profile_photos (account_id, avatar_url) values ($1, 'profile-media/a.jpg')`,
    [me.id],
  );
  const page = await place.open(me, '/profile');
  await button(page, 'Texte').click();
  await button(page, 'Options de la publication').click();
  await button(page, 'Supprimer').click();
  await page.getByText("Aucune publication pour l'instant.").waitFor();

  const avatar = button(page, 'Photo de profil');
  const options = button(page, 'Options de la photo');
  await avatar.click();
  await options.click();
  await button(page, 'Supprimer la photo').click();
  await button(page, 'Supprimer').click();
  await expect
    .poll(() => query(`select avatar_url from profile_photos where account_id = $1`, [me.id]))
    .toEqual([{ avatar_url: null }]);
  await avatar.click();
  await options.click();
  await button(page, 'Définir comme photo actuelle').click();
  await expect
    .poll(() => query(`select avatar_url from profile_photos where account_id = $1`, [me.id]))
    .toEqual([{ avatar_url: 'profile-media/a.jpg' }]);
});

test('pressing a missing photo opens nothing, also once there is one', async () => {
  const me = await place.member('Ana');
  const page = await place.open(me, '/profile');
  const history = page.waitForResponse(/get_account_photo_history/);
  await button(page, 'Photo de profil').click();
  await history;
  // Set on another device, and found when the person comes back to this one.
  await query(
    `insert into profile_photos (account_id, avatar_url) values ($1, 'profile-media/a.jpg')`,
    [me.id],
  );
  const photo = page.waitForRequest(/profile-media\/a\.jpg/);
  await expect
    .poll(async () => {
      await page.evaluate(() =>
        document.dispatchEvent(new Event('visibilitychange', { bubbles: true })),
      );
      return Promise.race([photo.then(() => true), page.waitForTimeout(500)]);
    })
    .toBe(true);
  await button(page, 'Statistiques').click();
  await page.getByText('Statistiques du compte').waitFor();
});

test('a profile names who shared a post and who wrote it', async () => {
  const [ana, bob] = [await place.member('Ana Mbemba'), await place.member('Bob')];
  const post = await publishPost(ana, 'Bonjour');
  await bob.client.from('shares').insert({ post_id: post, account_id: bob.id });
  // A photo that can't be loaded leaves the initials.
  await query(
    `insert into profile_photos (account_id, avatar_url) values ($1, 'profile-media/gone.jpg')`,
    [ana.id],
  );
  const page = await place.open(ana, `/account/${bob.id}`);
  await page.getByRole('tab', { name: 'Partages' }).click();
  await page.getByText('Bob a partagé').waitFor();
  await page.getByText('Ana Mbemba', { exact: true }).waitFor();
  await page.goto('/profile');
  await page.getByText('AM', { exact: true }).waitFor();
});

test('an unknown account is told apart from one that cannot be read', async () => {
  const me = await place.member();
  const page = await place.open(me, '/account/nobody');
  await page.getByText("Ce compte n'existe pas ou n'est plus disponible.").waitFor();
  const probes = () => query(`select target_ref from security_probes`, []);
  await expect.poll(probes).toEqual([{ target_ref: 'nobody' }]);

  const other = await place.member('Bob');
  await page.route(/\/profiles\?/, (route) => route.fulfill({ status: 500, body: '{}' }));
  await page.goto(`/account/${other.id}`);
  await button(page, 'Réessayer').waitFor();
  expect(await probes()).toHaveLength(1);
  await page.unroute(/\/profiles\?/);
  await button(page, 'Réessayer').click();
  await page.getByRole('heading', { name: 'Bob' }).waitFor();
});

test('the followers of a Page are listed for those who may see them', async () => {
  const [owner, fan] = [await place.member('Awa'), await place.member('Bob')];
  const shop = await makePage(place.backend, owner, { name: 'Chez Awa' });
  await query(`insert into follows (follower_account_id, target_page_id) values ($1, $2)`, [
    fan.id,
    shop,
  ]);
  const fans = await place.open(fan, '/following');
  await fans.getByRole('button', { name: 'Chez Awa' }).click();
  await fans.getByRole('button', { name: /Abonnés/ }).click();
  await fans.getByRole('button', { name: 'Bob' }).waitFor();

  await query(
    `insert into page_settings (page_id, followers_visibility) values ($1, 'TEAM_ONLY')`,
    [shop],
  );
  await fans.reload();
  await fans.getByText('La liste des abonnés de cette boutique est privée.').waitFor();
  const owners = await place.open(owner, `/followers?pageId=${shop}`);
  await owners.getByRole('button', { name: 'Bob' }).waitFor();
  await owners.getByRole('link', { name: 'Statistiques…' }).waitFor();
});

test('saved products are listed to the last, without those that are gone', async () => {
  const me = await place.member();
  const shop = await makePage(place.backend, me, { tier: 'PRO' });
  await query(
    `insert into products (page_id, name) select $1, 'Savon ' || i from generate_series(1, 50) i`,
    [shop],
  );
  await query(
    `insert into bookmarks (account_id, target_id, created_at)
     select $1, id, now() + substr(name, 7)::int * interval '1 minute' from products`,
    [me.id],
  );
  await query(`update products set deleted_at = now() where name = 'Savon 50'`, []);
  const page = await place.open(me, '/saved');
  const products = page.getByRole('button', { name: /^Savon/ });
  await products.first().waitFor();
  await expect.poll(() => products.first().getAttribute('aria-label')).toBe('Savon 49');
  await page.mouse.move(200, 400);
  await expect
    .poll(async () => {
      await page.mouse.wheel(0, 1500);
      return button(page, 'Savon 1').count();
    })
    .toBe(1);
});
