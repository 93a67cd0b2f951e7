/*
 * Drives a shop's catalogue through the running app: products and their photos, reviews,
 * composition, promo codes, ranges and the cart. Each test makes its own people and shop, acts on
 * screen as they would, and reads the outcome from the page, the database or both. Rows that no
 * screen needs to create are inserted directly, which also stands for a colleague at work
 * elsewhere. A lost connection is played in two ways: a route that aborts at once keeps the
 * request from the backend, while one that fetches first loses only the answer. The tests share
 * one backend, so earlier rows remain and most queries name their Page, product or account.
 */
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { makeMember, makePage, type Person } from '../person.ts';
import { button, faultyControls, openPlace } from './browser.ts';
import { settled } from './settled.ts';

const place = openPlace();
/**
 * Reads `place.backend` at each call, because it is set only before the first test and replaced
 * after a failed one. The row type is the caller's word and is not checked.
 */
const query = async <T>(sql: string, values: unknown[] = []) =>
  (await place.backend.db.query<T>(sql, values)).rows;

/**
 * Resolved from this file's own folder, so the tests find the photos from whatever directory they
 * are started.
 */
const photo = (name: string) => join(import.meta.dirname, `../../supabase/seed/media/${name}.jpg`);

async function makeShop(tier = 'PRO'): Promise<{ owner: Person; shop: string }> {
  const owner = await makeMember(place.backend, 'Awa');
  return { owner, shop: await makePage(place.backend, owner, { name: 'Chez Awa', tier }) };
}

/**
 * Puts the product in the table without the form, for tests that are about something else. The
 * default price of 2500 is what the promo code test reckons with.
 */
async function sell(shop: string, name = 'Savon noir', price = 2500): Promise<string> {
  const [product] = await query<{ id: string }>(
    `insert into products (page_id, name, categories, price_amount) values ($1, $2, '{SAVON}', $3)
     returning id`,
    [shop, name, price],
  );
  return product!.id;
}

/**
 * The whole label must match: "Marque (facultatif)" would otherwise also find the field while its
 * label goes on with a note about the AI.
 */
const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true });

async function addPhotos(page: Page, control: string, ...files: string[]) {
  // Listening starts before the click. The other way round, the chooser could open before anybody
  // waits for it, and the wait would run out.
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    button(page, control).first().click(),
  ]);
  await chooser.setFiles(files);
}

test('a shop puts a product on sale at a reduced price, and finds it as it was entered', async () => {
  const { owner, shop } = await makeShop();
  const page = await place.open(owner, `/shop/${shop}`, shop);
  await button(page, 'Ajouter un produit').click();
  await field(page, 'Nom du produit').fill('Crème Éclat');
  await button(page, 'Soin visage').click();
  await field(page, 'Prix (facultatif)').fill('1000');
  await page.getByRole('switch', { name: 'Produit en promo' }).click();
  await field(page, 'Pourcentage de réduction').fill('15');
  // 15 % off 1000 leaves 1000 − 150 = 850, shown before anything is saved.
  await page.getByText('Le client paiera 850 FCFA au lieu de 1 000 FCFA (−15 %).').waitFor();
  await addPhotos(page, 'Ajouter une photo', photo('lait'), photo('aloe'));
  // One removal button stands for each photo, so two of them mean that the form has taken in both
  // files before it is sent.
  await expect.poll(() => button(page, 'Retirer cette photo').count()).toBe(2);
  await expect.poll(() => faultyControls(page)).toEqual([]);
  await button(page, 'Créer le produit').click();
  await page.waitForURL(/\/shop\//);

  const [product] = await query<{ id: string }>('select * from products where page_id = $1', [
    shop,
  ]);
  // The price that is stored is the reduced one, and the price that was typed goes into
  // `compare_at_price_amount`. The form has to turn this round when it is opened again, which is
  // checked below with 1000 and 15.
  expect(product).toMatchObject({
    name: 'Crème Éclat',
    price_amount: 850,
    compare_at_price_amount: 1000,
  });
  const tile = button(page, 'Crème Éclat').last();
  for (const text of ['850 XAF', '-15%']) await tile.getByText(text, { exact: true }).waitFor();
  const before = tile.getByText('1000', { exact: true });
  // The line through the old price exists only in its style, so the text alone couldn't show it.
  expect(await before.evaluate((it) => getComputedStyle(it).textDecorationLine)).toBe(
    'line-through',
  );
  await page.goto(`/produit/${product!.id}`);
  await page.getByText('850 XAF').waitFor();
  await page.getByText('-15%').waitFor();
  await page.getByText('1/2').waitFor();
  await button(page, 'Modifier ce produit').click();
  await expect.poll(() => field(page, 'Prix normal (avant réduction)').inputValue()).toBe('1000');
  await expect.poll(() => field(page, 'Pourcentage de réduction').inputValue()).toBe('15');
  await button(page, 'Retirer cette photo').first().click();
  // A colleague adds a photo, and the product is read again beneath the form.
  await query(
    `insert into product_media (product_id, url, position) values ($1, 'product-media/hers.jpg', 2)`,
    [product!.id],
  );
  await page.getByRole('button', { name: 'Composition' }).click();
  await page.getByRole('searchbox').fill('Karité');
  await button(page, 'Ajouter « Karité » manuellement').click();
  await button(page, 'Enregistrer').click();
  // The composition is saved from a screen of its own. Its work must have come to rest before the
  // test goes back to the product's form.
  await settled(page);
  await button(page, 'Retour').last().click();
  await button(page, 'Enregistrer les modifications').click();
  await button(page, 'Voir les statistiques de la boutique').waitFor();
  const photos = await query(
    'select url from product_media where product_id = $1 order by position',
    [product!.id],
  );
  // Two photos, less the one removed, plus the colleague's, leaves two in this order. A form that
  // wrote back its own list as the whole truth would lose hers.
  expect(photos).toEqual([{ url: expect.any(String) }, { url: 'product-media/hers.jpg' }]);
});

test('a product whose photos were lost on the way is not made twice', async () => {
  const { owner, shop } = await makeShop();
  const page = await place.open(owner, `/page/${shop}/products/new/info`);
  // Somebody of the team first has to act as the shop.
  await button(page, 'Devenir Chez Awa').click();
  await field(page, 'Nom du produit').fill('Savon');
  await button(page, 'Soin visage').click();
  await addPhotos(page, 'Ajouter une photo', photo('savon-noir'));
  await button(page, 'Retirer cette photo').waitFor();
  // Aborted without a fetch, so the upload doesn't reach the backend: the product is there and its
  // photo is not. The second press on the same button has to go on from that product.
  await page.route('**/media-upload', (route) => route.abort());
  await button(page, 'Créer le produit').click();
  await page.getByText("Le produit est créé, mais ses photos n'ont pas").waitFor();
  await page.unroute('**/media-upload');
  await button(page, 'Créer le produit').click();
  await page.waitForURL(/\/shop\//);
  // The left join keeps a product without photos and repeats one that has several, hence
  // `distinct` for the products. `count(m.id)` passes over the empty side, and the casts give
  // plain numbers to compare.
  const [made] = await query(
    `select count(distinct p.id)::int as products, count(m.id)::int as photos
     from products p left join product_media m on m.product_id = p.id where page_id = $1`,
    [shop],
  );
  expect(made).toEqual({ products: 1, photos: 1 });
});

test('a product added from the list leads to the shop, and back to the list', async () => {
  const { owner, shop } = await makeShop();
  const page = await place.open(owner, `/page/${shop}/manage`, shop);
  await button(page, 'Produits').click();
  await button(page, 'Ajouter un produit').click();
  await field(page, 'Nom du produit').fill('Savon noir');
  await button(page, 'Soin corps').click();
  await button(page, 'Créer le produit').click();
  await page.waitForURL(/\/shop\//);
  // Going back from the shop leads straight to the list, so the finished form is no longer among
  // the steps. The `$` keeps the second pattern from matching the list's own address. Within this
  // loop `place` is a pattern and hides the file's `place`.
  for (const place of [/manage\/products$/, /manage$/]) {
    await page.goBack();
    await page.waitForURL(place);
  }
});

test('AI fills in what is empty, and a photo of several products costs nothing', async () => {
  const { owner, shop } = await makeShop();
  const page = await place.open(owner, `/page/${shop}/products/new/info`, shop);
  await page.getByText('50 remplissages restants ce mois-ci').waitFor();
  await field(page, 'Nom du produit').fill('Mon sérum');
  await addPhotos(page, 'Choisir une photo', photo('vernis'));
  await button(page, 'Remplir automatiquement').click();
  await page.getByText("Ce remplissage ne t'a pas été compté.").waitFor();
  // The first photo left the count at 50. Only the second, which does fill in the form, brings it
  // to 49.
  await page.getByText('50 remplissages restants').waitFor();
  await addPhotos(page, 'Changer de photo', photo('serum'));
  await button(page, 'Remplir automatiquement').click();
  await page.getByText('49 remplissages restants').waitFor();
  // The name was typed before the AI was asked and stays as it was, while the empty brand field is
  // filled.
  await expect.poll(() => field(page, 'Nom du produit').inputValue()).toBe('Mon sérum');
  const brand = field(page, "Marque (facultatif) · proposé par l'IA");
  await expect.poll(() => brand.inputValue()).toBe('Ndolo Beauté');
  // Typing over a proposal takes the AI's note off the label. `brand` then finds nothing any more,
  // which is why the field is looked up again under its plain label.
  await brand.fill('Une autre');
  await field(page, 'Marque (facultatif)').waitFor();
  await page.getByText("Les champs que tu avais déjà remplis n'ont pas été modifiés.").waitFor();
});

test('the list of products follows search and order, and a deletion makes room for another', async () => {
  const { owner, shop } = await makeShop('FREE');
  // Twenty products are exactly what this tier allows. Their prices run from 100 to 2000 in the
  // order of their numbers, so the expected order can be read from the names.
  for (let n = 1; n <= 20; n++) await sell(shop, `Savon ${n}`, n * 100);
  // A product without a price must not count as the cheapest: with the lowest price first, Savon 1
  // at 100 has to lead and not this one.
  await query('update products set price_amount = null where page_id = $1 and name = $2', [
    shop,
    'Savon 7',
  ]);
  await query(
    `update products set categories = '{SOIN_VISAGE}' where page_id = $1 and name in ('Savon 3', 'Savon 20')`,
    [shop],
  );
  const page = await place.open(owner, `/page/${shop}/manage/products`);
  await page.getByText('Limite de produits atteinte').waitFor();
  await expect.poll(() => button(page, 'Ajouter un produit').isDisabled()).toBe(true);
  // The limit holds for whoever sends the product without the screen, too.
  const addDirectly = async () =>
    (await owner.client.from('products').insert({ page_id: shop, name: 'Savon 21' })).error;
  expect(await addDirectly()).not.toBeNull();
  await button(page, 'Prix ↑').click();
  await expect
    .poll(() =>
      page
        .getByText(/^Savon \d+$/)
        .first()
        .textContent(),
    )
    .toBe('Savon 1');
  await button(page, 'Soin visage').click();
  // The order by price still holds under the filter: Savon 3 costs 300 and Savon 20 costs 2000.
  await expect
    .poll(() => page.getByText(/^Savon \d+$/).allTextContents())
    .toEqual(['Savon 3', 'Savon 20']);
  // Capitals and surrounding blanks don't matter to the search, and it narrows what the category
  // has already filtered.
  await page.getByRole('searchbox').fill(' SAVON 20 ');
  await expect.poll(() => page.getByText(/^Savon \d+$/).count()).toBe(1);
  // Savon 20 was the only row left by the filters, so the list becomes empty although 19 products
  // remain.
  await button(page, 'Supprimer ce produit').click();
  await page.getByText('Aucun produit ne correspond à ces filtres.').waitFor();
  await page.getByText('19 / 20 produits').waitFor();
  await expect.poll(() => button(page, 'Ajouter un produit').isDisabled()).toBe(false);
  await page.goto(`/shop/${shop}`);
  // Savon 19 shows that the shop's products have arrived. Without this wait, the count of zero
  // below would also hold on a page that is still loading.
  await button(page, 'Savon 19').first().waitFor();
  await expect.poll(() => button(page, 'Savon 20').count()).toBe(0);
  // The very insert that was refused at 20 products passes at 19.
  expect(await addDirectly()).toBeNull();
});

test('an impatient finger deletes one product, and none that comes under it', async () => {
  const { owner, shop } = await makeShop('PRO');
  for (let n = 1; n <= 4; n++) await sell(shop, `Savon ${n}`);
  const page = await place.open(owner, `/page/${shop}/manage/products`);
  const bins = button(page, 'Supprimer ce produit');
  await expect.poll(() => bins.first().isEnabled()).toBe(true);
  // The place of the first bin on the screen, not the button itself, is what gets clicked from
  // here on, as a finger stays where it is while the rows move up beneath it.
  const { x, y, height } = (await bins.first().boundingBox())!;
  // Timed in the page, however slow this machine is: until two seconds after the rows have moved.
  await page.evaluate(
    async ([left, top]) => {
      // While this is infinite, the difference in the loop below is minus infinity and stays under
      // 2000, so the clicking goes on until a row is gone, however long that takes.
      let movedAt = Number.POSITIVE_INFINITY;
      new MutationObserver(() => {
        const isGone = document.querySelectorAll('[aria-label="Modifier ce produit"]').length < 4;
        // Later changes of the page must not push the moment back, or the two seconds would start
        // again with each of them.
        if (isGone) movedAt = Math.min(movedAt, performance.now());
      }).observe(document.body, { childList: true, subtree: true });
      while (performance.now() - movedAt < 2000) {
        // Looked up anew on each turn, ten times a second at most, so that the clicks reach
        // whatever has moved under the point by then.
        const under = document.elementFromPoint(left!, top!);
        under?.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true }));
        await new Promise((next) => setTimeout(next, 100));
      }
    },
    [x + height / 2, y + height / 2],
  );
  // One of the four is gone in spite of some twenty clicks on the row that took its place.
  await expect.poll(() => bins.count()).toBe(3);
  // Another row doesn't wait for the first to be gone.
  let letGo = () => {};
  const held = new Promise<void>((resolve) => {
    letGo = resolve;
  });
  await page.route('**/rpc/delete_product', (route) => held.then(() => route.continue()));
  await bins.first().click();
  await bins.first().click();
  // Both deletions are still held back here, yet only one of three bins is left: a row stops
  // offering its bin at the click and doesn't wait for the answer.
  await expect.poll(() => bins.count()).toBe(1);
  letGo();
  await expect.poll(() => page.getByText(/^Savon \d$/).count()).toBe(1);
  // Deleted products keep their row and get a date, so the living ones are counted. `select from`
  // without columns is enough to count rows.
  expect(
    await query('select from products where page_id = $1 and deleted_at is null', [shop]),
  ).toHaveLength(1);
});

test('a buyer reviews a product, and may then answer others', async () => {
  const { owner, shop } = await makeShop();
  const product = await sell(shop);
  const buyer = await makeMember(place.backend, 'Bea');
  const other = await makeMember(place.backend, 'Cléo');
  await query('insert into reviews (product_id, account_id, rating, body) values ($1, $2, 3, $3)', [
    product,
    other.id,
    'Un peu sec.',
  ]);
  // The seller's page is opened now and used again at the very end. Waiting for the review makes
  // sure that it has loaded before a missing button is taken as proof.
  const hers = await place.open(owner, `/produit/${product}/reviews`);
  await hers.getByText('Un peu sec.').waitFor();

  const page = await place.open(buyer, `/produit/${product}/reviews`);
  const rule = page.getByText("Pour répondre à un avis, laisse d'abord le tien sur ce produit.");
  await rule.waitFor();
  expect(await button(page, 'Répondre').count()).toBe(0);
  await button(page, 'Rédiger un avis').click();
  await button(page, '4 étoiles').click();
  // The review arrives, and the network loses the answer.
  await page.route(
    '**/rest/v1/reviews*',
    async (route) => {
      // The review is stored although the page is told of a failure. The second press on the
      // button therefore meets a review that already exists, and has to end well all the same.
      await route.fetch();
      await route.abort();
    },
    { times: 1 },
  );
  await button(page, "Publier l'avis").click();
  await page.getByRole('alert').waitFor();
  await button(page, "Publier l'avis").click();
  // This wait fails if two elements match, so it also shows that the review stands there once.
  await page.getByText('★★★★☆').waitFor();
  await rule.waitFor({ state: 'hidden' });
  await expect.poll(() => button(page, 'Rédiger un avis').count()).toBe(0);
  // Nobody is asked to write anew what moderation removed, only to be refused.
  const removed = `update reviews set status = $2 where account_id = $1`;
  await query(removed, [buyer.id, 'REMOVED']);
  await page.reload();
  await page.getByText('★★★★☆').waitFor({ state: 'detached' });
  await page.getByText('Un peu sec.').waitFor();
  // A button that is missing proves something only once the page has nothing left to load.
  await settled(page);
  expect(await button(page, 'Rédiger un avis').count()).toBe(0);
  await query(removed, [buyer.id, 'PUBLISHED']);
  await page.reload();

  await button(page, 'Aimer').last().click();
  await button(page, 'Retirer le like').getByText('1').waitFor();
  // A like and a dislike exclude each other: the second click brings the dislike to 1 and takes
  // the like back without being asked to.
  await button(page, 'Ne pas aimer').last().click();
  await button(page, 'Retirer le dislike').getByText('1').waitFor();
  await button(page, 'Retirer le like').waitFor({ state: 'detached' });
  await button(page, 'Répondre').last().click();
  await field(page, 'Écris une réponse…').fill('Une huile après, et c’est parfait.');
  await button(page, 'Envoyer').click();
  await page.getByText('↪ Cléo').waitFor();
  await page.reload();
  await button(page, 'Retirer le dislike').getByText('1').waitFor();
  // After a reload the counts come from the backend, so the like was withdrawn there as well and
  // not only on the screen.
  expect(await button(page, 'Aimer').allTextContents()).not.toContain('1');
  await page.goto(`/produit/${product}`);
  // Bea's review and Cléo's make two. The reply is not counted as a review.
  await page.getByText('2 avis', { exact: true }).waitFor();

  // Nobody reviews what they sell.
  expect(await button(hers, 'Rédiger un avis').count()).toBe(0);
});

test('whoever has left a slow form is not moved on when it is done', async () => {
  const { shop } = await makeShop();
  const product = await sell(shop);
  const page = await place.open(await makeMember(place.backend), `/produit/${product}`);
  await button(page, 'Voir les avis').click();
  await button(page, 'Rédiger un avis').click();
  let answer = () => {};
  const answered = new Promise<void>((resolve) => {
    answer = resolve;
  });
  await page.route('**/rest/v1/reviews*', async (route) => {
    // Only the sending is held back. Reading the reviews uses the same address and must go
    // through, or the list behind the form couldn't load.
    if (route.request().method() === 'POST') await answered;
    await route.continue();
  });
  await button(page, "Publier l'avis").click();
  await button(page, 'Retour').filter({ visible: true }).last().click();
  await button(page, 'Rédiger un avis').waitFor();
  answer();
  // No star was chosen in this test, so the form's own five are what is sent.
  await page.getByText('★★★★★').waitFor();
  // The form was left by hand while its request was under way. If its success still led one step
  // back, the address would be the product's by now.
  expect(page.url()).toMatch(/\/reviews$/);
});

test('the team keeps the composition, and everybody reads what is in a product', async () => {
  const { owner, shop } = await makeShop();
  const product = await sell(shop);
  // The ingredient and its warning are made in one statement, which hands the new id from one
  // insert to the other.
  await query(
    `with mercury as (insert into ingredients (inci_name) values ('Mercury') returning id)
     insert into ingredient_flags (ingredient_id, risk_level, reason_i18n)
     select id, 'RED', '{"fr": "Interdit dans tous les cosmétiques."}' from mercury`,
  );
  const page = await place.open(owner, `/produit/${product}/composition`, shop);
  const search = page.getByRole('searchbox');
  await search.fill('merc');
  await button(page, 'Mercury').click();
  await search.fill('Cendre de cacao');
  await button(page, 'Ajouter « Cendre de cacao » manuellement').click();
  await button(page, 'Enregistrer').click();
  const risky = 'Mercury — Risque élevé — Pourquoi ce niveau';
  const tint = await button(page, risky).evaluate(
    (it) => getComputedStyle(it.parentElement!).backgroundColor,
  );
  // The pattern takes an opacity that begins with 0.1, such as 0.1 or 0.12: the row is faintly
  // tinted and not painted over.
  expect(tint).toMatch(/^rgba\(.*, 0\.1/);
  await page.getByText('En attente de vérification').waitFor();

  const reader = await place.open(
    await makeMember(place.backend),
    `/produit/${product}/composition`,
  );
  await button(reader, risky).click();
  await reader.getByText('Interdit dans tous les cosmétiques.').waitFor();
  // The warning read just above shows that the composition has loaded, so the missing search field
  // and removal button are really withheld from this reader.
  expect(await reader.getByRole('searchbox').count()).toBe(0);
  expect(await button(reader, 'Retirer Mercury').count()).toBe(0);

  // A bare device without a session: the risk and the ingredients are shown on the product to
  // people who haven't signed in, too.
  const visitor = await place.device();
  await visitor.goto(`/produit/${product}`);
  for (const text of ['⚠ Risque élevé', 'Cendre de cacao', 'Analyse disponible']) {
    await visitor.getByText(text).waitFor();
  }
});

test('a promo code is made, found used, switched off and deleted', async () => {
  const { owner, shop } = await makeShop();
  await sell(shop);
  const page = await place.open(owner, `/page/${shop}/manage/promotions`);
  const code = field(page, 'Code (ex. SOLDE5)');
  // Two characters are one fewer than the shortest code allowed.
  await code.fill('ab');
  await button(page, 'Créer le code promo').click();
  await page
    .getByText('code promo invalide (3 à 6 caractères, lettres et chiffres uniquement)')
    .waitFor();
  await code.fill('solde5');
  await field(page, 'Valeur de la réduction').fill('10');
  await button(page, '1 semaine').click();
  await button(page, 'Créer le code promo').click();
  await page.getByText('-10% — Tous les produits').waitFor();

  // A colleague changes its end while the form is open, which is then asked for once more.
  const moveEnd = (by: string) =>
    query('update promotions set expires_at = expires_at + $1::interval returning expires_at', [
      by,
    ]);
  // Switching the card makes the page deal with the code anew after the colleague's change. It is
  // done twice in all, off and on again, so the code is active when the buyer comes to use it.
  const switchCard = async () => {
    await page.getByRole('switch', { name: 'Actif' }).last().click();
    await settled(page);
  };
  await moveEnd('-1 hour');
  await switchCard();
  const edit = async () => {
    await button(page, "SOLDE5 — Voir les statistiques d'utilisation").click();
    await button(page, 'Modifier ce code promo').click();
  };
  await edit();
  // Keeps the end as the database holds it after the colleague's change. Saving the form without
  // touching the date must leave exactly this value, not the older one the form first opened with.
  const end = await moveEnd('10 days');
  await switchCard();
  await edit();
  await button(page, 'Enregistrer les modifications').click();
  await button(page, 'Créer un code promo').waitFor();
  expect(await query('select expires_at from promotions')).toEqual(end);

  const buyer = await place.open(await makeMember(place.backend, 'Bea'), `/shop/${shop}`);
  await button(buyer, 'Ajouter au panier').first().click();
  await button(buyer, 'Panier').click();
  await button(buyer, 'Commander auprès de Chez Awa').click();
  await field(buyer, 'Code promo (optionnel)').fill('solde5');
  await button(buyer, 'Appliquer').click();
  // One product at 2500 less 10 % is 2250. The code was typed in small letters and is found
  // nonetheless.
  await buyer.getByText('2250 XAF').waitFor();
  await button(buyer, 'Notifier la boutique de ta commande').click();
  await buyer.getByText('Boutique notifiée').waitFor();
  await button(page, "SOLDE5 — Voir les statistiques d'utilisation").click();
  await page.getByText('1 utilisation', { exact: true }).waitFor();
  await button(page, 'Bea').waitFor();

  await page.getByRole('switch', { name: 'Actif' }).click();
  await button(page, 'Inactifs').click();
  await page.getByText('-10% — Tous les produits').waitFor();

  // It ran out while its card stood there.
  await query(`update promotions set starts_at = null, expires_at = now() + interval '1 second'`);
  // The end was reckoned inside the query, before it returned, so a full second from here is past
  // it.
  await page.waitForTimeout(1000);
  // The code was switched off above, so this click tries to revive it after its end and has to be
  // refused with a reason.
  await page.getByRole('switch', { name: 'Actif' }).click();
  await page
    .getByText('Ce code promo est expiré : prolonge sa date de fin pour le relancer.')
    .waitFor();
  await button(page, 'Tous').click();
  await button(page, 'Supprimer ce code promo').click();
  await button(page, 'Supprimer').click();
  await page.getByText("Aucun code promo pour l'instant.").waitFor();
});

test('a shop groups its products into a range, which buyers take home whole', async () => {
  const { owner, shop } = await makeShop();
  for (const name of ['Savon noir', 'Beurre de karité']) await sell(shop, name);
  // A comma and quotes inside a single category: both have a meaning of their own in a written
  // array, so a filter that didn't escape them would look for something else.
  await query(`update products set categories = '{"Baume, \\"doux\\""}' where name like 'Beurre%'`);
  const page = await place.open(owner, `/page/${shop}/products/new-range/info`, shop);
  // Categories in a shop's own words are filters, too, and are found.
  await button(page, 'Baume, "doux"').click();
  await page.getByText('1 produit', { exact: true }).waitFor();
  await button(page, 'Tous').click();
  await page.getByText('2 produits').waitFor();
  // The word stands in the category of Beurre de karité and not in its name, so the search has to
  // look at both.
  await page.getByPlaceholder('Rechercher un produit…').fill('baume');
  await page.getByText('1 produit', { exact: true }).waitFor();
  await page.getByPlaceholder('Rechercher un produit…').fill('');
  await page.getByText('2 produits').waitFor();
  await field(page, 'Nom de la gamme').fill('Les essentiels');
  for (const name of ['Savon noir', 'Beurre de karité']) {
    await page.getByRole('checkbox', { name }).click();
  }
  await button(page, 'Créer la gamme').click();
  await page.waitForURL((url) => !url.pathname.includes('new-range'));
  await page.getByText('2 produits').waitFor();
  const [range] = await query<{ id: string }>('select id from product_ranges where page_id = $1', [
    shop,
  ]);

  const buyer = await makeMember(place.backend);
  const hers = await place.open(buyer, `/gamme/${range!.id}`);
  await button(hers, 'Ajouter au panier').click();
  await hers.getByText('Ajouté au panier').waitFor();
  // One press on the range puts each of its two products in the cart.
  await expect.poll(() => button(hers, 'Panier').textContent()).toContain('2');
});

test('a visitor keeps a product, puts one of its options in the cart and tells the shop', async () => {
  const { shop } = await makeShop();
  const product = await sell(shop);
  await query(`insert into product_variants (product_id, label) values ($1, '250 g')`, [product]);
  const buyer = await makeMember(place.backend);
  const page = await place.open(buyer, `/produit/${product}`);
  await button(page, 'Enregistrer ce produit').click();
  await button(page, '250 g').click();
  // This request doesn't reach the backend, so nothing is in the cart yet and the second try has
  // to bring it to 1, not 2.
  await page.route('**/rpc/add_to_cart', (route) => route.abort());
  await button(page, 'Ajouter au panier').first().click();
  await page.getByRole('alert').getByRole('button', { name: 'Fermer' }).click();
  await page.getByRole('alert').waitFor({ state: 'detached' });
  await page.unroute('**/rpc/add_to_cart');
  await button(page, 'Ajouter au panier').first().click();
  await page.getByText('Ajouté au panier').waitFor();
  await expect.poll(() => button(page, 'Panier').textContent()).toContain('1');
  const tell = button(page, "Notifier l'entreprise de ton intérêt pour ce produit");
  // It arrives, and the network loses the answer.
  await page.route('**/rest/v1/seller_contacts*', async (route) => {
    await route.fetch();
    await route.abort();
  });
  await tell.click();
  await page.getByRole('alert').waitFor();
  await page.unroute('**/rest/v1/seller_contacts*');
  // The shop has been told already, only the answer was lost. The button must come to its final
  // state and not stop at another error.
  await tell.click();
  await button(page, 'Entreprise notifiée').waitFor();
  // The contacts are joined by product, so a second one would repeat the cart's line. A single row
  // shows at once that the option was kept, that the message names it, and that trying again
  // stored nothing twice.
  expect(
    await query(
      `select v.label, s.source from cart_items c
       join product_variants v on v.id = c.variant_id join seller_contacts s on s.product_id = c.product_id
       where c.account_id = $1`,
      [buyer.id],
    ),
  ).toEqual([{ label: '250 g', source: 'PRODUCT_DETAIL_NOTIFY:250 g' }]);
  // The product was marked as kept at the start of the test, and the mark has to come back from
  // the backend.
  await page.reload();
  await button(page, 'Retirer des enregistrements').waitFor();

  // The row stays and only gets a date, yet its address must answer as if there were no such
  // product, even to somebody who has it in the cart.
  await query('update products set deleted_at = now() where id = $1', [product]);
  await page.reload();
  await page.getByText('Produit introuvable.').waitFor();
});
