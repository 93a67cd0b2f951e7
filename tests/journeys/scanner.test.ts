import sharp from 'sharp';
import { encode as encodeQr } from 'uqr';
import { expect, test } from 'vitest';
import { runTimedWork } from '../../local/timers.ts';
import { makePage, makePerson, type Person } from '../person.ts';
import { button, faultyControls, holdBack, openPlace } from './browser.ts';
import { addPhotos, photoOf, seen, setBalance } from './scans.ts';

const place = openPlace(async (backend) => {
  backend.settings.paymentSeconds = 1;
  // Brings the operators.
  await runTimedWork(backend);
  await backend.db.query(
    `update scanner_credit_costs set cost = 3 where action = 'PRODUCT_AUTHENTICITY' and quality = 'GO'`,
  );
  await backend.db.query(
    `update scanner_pay_per_use_prices set price_amount = 500 where quality = 'GO'`,
  );
});

/** A photo of nothing but a QR code. */
async function photoOfCode(text: string) {
  const { data: dots, size } = encodeQr(text, { border: 4 });
  const raw = Buffer.from(dots.flat().map((isDark) => (isDark ? 0 : 255)));
  const buffer = await sharp(raw, { raw: { width: size, height: size, channels: 1 } })
    .resize(size * 10, size * 10, { kernel: 'nearest' })
    .jpeg({ quality: 90 })
    .toBuffer();
  return { name: 'code.jpg', mimeType: 'image/jpeg', buffer };
}

async function balanceOf({ id }: Person) {
  const { rows } = await place.backend.db.query<{ balance: number }>(
    'select balance from scanner_credit_wallets where account_id = $1',
    [id],
  );
  return rows[0]?.balance;
}

test('a product is checked from its photos, and its result shared with a shop', async () => {
  const person = await makePerson(place.backend);
  await setBalance(place.backend, person, 5);
  const page = await place.open(person, '/hub');
  await button(page, 'Vérifier un produit').click();

  await addPhotos(page, [photoOf('serum'), await photoOfCode('https://ndolobeaute.example/p/1')]);
  await seen(page, '2/6 photos');
  await seen(page, 'Code scanné : https://ndolobeaute.example/p/1');
  await seen(page, 'Choisis un type de marque avant de continuer');
  await page.getByRole('radio', { name: 'Marque artisanale ou locale' }).click();
  await seen(page, /aucun registre officiel/);
  await page.getByRole('radio', { name: 'Marque internationale connue' }).click();
  await seen(page, 'Coût : 3 crédits · Solde : 5');
  await expect.poll(() => faultyControls(page)).toEqual([]);
  const upload = await holdBack(page, '**/media-upload');
  await button(page, 'Vérifier').click();
  await button(page, 'Oui, mes photos sont bonnes').click();

  await seen(page, 'Envoi des photos…');
  upload();
  await seen(page, 'Aucune anomalie majeure relevée');
  await page.reload();
  await seen(page, "Confiance de l'analyse : 88 %");
  await seen(page, 'Le QR code mène à une adresse sûre.');
  await button(page, 'Voir la photo en grand').waitFor();
  await expect.poll(() => faultyControls(page)).toEqual([]);
  expect(await balanceOf(person)).toBe(2);

  await page.getByRole('switch', { name: 'Inclure mes photos' }).click();
  // Only the answer gets lost: the code is there.
  await page.route('**/rpc/create_scan_share', async (route) => {
    await route.fetch();
    await route.abort();
  });
  await button(page, 'Créer un code').click();
  const code = await page.getByText(/^[A-Z2-9]{5}-[A-Z2-9]{5}$/).textContent();

  const seller = await makePerson(place.backend);
  const shop = await makePage(place.backend, seller, { name: 'Chez Awa' });
  const other = await place.open(seller, `/page/${shop}/manage/pro-space`);
  await button(other, 'Devenir Chez Awa').click();
  await other.getByRole('textbox', { name: 'Code de partage' }).fill(code!.toLowerCase());
  await button(other, 'Voir le résultat').click();
  await seen(other, 'Résultat confié par la personne');
  await seen(other, 'Aucune anomalie majeure relevée');
  await button(other, 'Voir la photo en grand').waitFor();
  expect(await button(other, 'Supprimer').count()).toBe(0);
  await other.goBack();
  await seen(other, 'Résultats déjà consultés');
  await seen(other, /^Consulté le/);

  await page.reload();
  await seen(page, 'Chez Awa');
  const active = page.getByRole('switch', { name: 'Activer ou suspendre le partage' });
  const isShared = async () => {
    const { rows } = await place.backend.db.query('select is_enabled from scanner_share_codes');
    return rows;
  };
  // Pressed again while the first change is on its way.
  const change = await holdBack(page, '**/set_scan_share_enabled');
  await active.click();
  await seen(page, /^Partage en pause/);
  await active.click();
  change();
  await expect.poll(() => active.getAttribute('aria-checked')).toBe('true');
  await expect.poll(() => page.getByText(/^Partage en pause/).count()).toBe(0);
  await expect.poll(isShared).toEqual([{ is_enabled: true }]);
  await active.click();
  await seen(page, 'Partage en pause : personne ne peut voir ce résultat avec ce code.');
  await other.reload();
  await seen(other, /Plus accessible/);

  await page.goto('/hub');
  await seen(page, 'Récents');
  await button(page, 'Vérification produit').waitFor();
  await button(page, 'Supprimer').click();
  await page.getByRole('dialog').getByRole('button', { name: 'Supprimer' }).click();
  await button(page, 'Vérification produit').waitFor({ state: 'detached' });
});

test('only the very product is said to be sold by the shops that are suggested', async () => {
  const person = await makePerson(place.backend);
  const shop = await makePage(place.backend, await makePerson(place.backend), { tier: 'PRO' });
  const { rows } = await place.backend.db.query<{ id: string }>(
    `with scan as (
       insert into product_authenticity_scans
         (account_id, storage_path, decision, confidence, verification_tier, quality)
       values ($1, 'a.jpg', 'AUTHENTIC', 0.9, 'N0', 'GO') returning id
     ), sold as (
       insert into products (page_id, name) values ($2, 'Lait solaire SPF 50') returning id
     ), match as (
       insert into product_authenticity_scan_matches (scan_id, product_id, page_id, similarity_score)
       select scan.id, sold.id, $2, 0.9 from scan, sold)
     select id from scan`,
    [person.id, shop],
  );
  const page = await place.open(person, `/product-authenticity/${rows[0]!.id}`);
  await seen(page, 'Des produits du même nom, ou presque');
  await seen(page, 'Lait solaire SPF 50');
  const title = page.getByText('Ces boutiques en vendent sûrement');
  expect(await title.count()).toBe(0);
  await place.backend.db.query('update product_authenticity_scan_matches set is_same = true');
  await page.reload();
  await title.waitFor();
  expect(await page.getByText('Des produits du même nom, ou presque').count()).toBe(0);
});

test('without enough credits a single scan is paid, and begins by itself', async () => {
  const person = await makePerson(place.backend);
  await setBalance(place.backend, person, 1);
  const page = await place.open(person, '/product-authenticity/capture');
  await seen(page, 'Ton solde (1 crédit)');
  const pay = button(page, 'Payer ce scan · 500 FCFA');
  await expect.poll(() => pay.isDisabled()).toBe(true);
  await button(page, 'Voir les abonnements').waitFor();

  await addPhotos(page, [photoOf('lait')]);
  await page.getByRole('radio', { name: 'Marque internationale connue' }).click();
  await pay.click();
  await button(page, 'Oui, mes photos sont bonnes').click();
  await seen(page, 'Vérification de produit · Go');
  await page.getByRole('textbox', { name: 'Numéro Mobile Money' }).fill('06 612 34 56');
  await page.getByRole('radio', { name: 'Fleuve Money' }).click();
  await button(page, 'Envoyer la demande').click();

  await seen(page, 'Contrefaçon probable');
  await seen(page, 'Signaux d’alerte');
  await expect
    .poll(() => page.getByText(/^Anomalie( \w+)?$/).allTextContents())
    .toEqual(['Anomalie grave', 'Anomalie importante', 'Anomalie']);
  await page.getByRole('button', { name: /^Les textes contiennent des fautes suspectes/ }).click();
  await seen(page, '« Lait copr de nuit »');
  await seen(page, "Aucun allergène de parfum n'est nommé");
  expect(await button(page, 'Recherche').count()).toBe(0);
  expect(await page.getByText('Ces boutiques en vendent sûrement').count()).toBe(0);
  expect(await balanceOf(person)).toBe(1);
  const { rows } = await place.backend.db.query(
    'select status from scanner_scan_passes where account_id = $1',
    [person.id],
  );
  expect(rows).toEqual([{ status: 'CONSUMED' }]);
});

test('a scan whose answer got lost is neither lost nor paid again', async () => {
  const person = await makePerson(place.backend);
  await setBalance(place.backend, person, 9);
  const page = await place.open(person, '/product-authenticity/capture');
  await addPhotos(page, [photoOf('karite')]);
  await page.getByRole('radio', { name: 'Marque internationale connue' }).click();
  const price = page.getByText(/^Coût/);
  await seen(page, 'Coût : 3 crédits · Solde : 9');
  const scan = async () => {
    // The second tap doesn't close the question that the first one opened.
    await button(page, 'Vérifier').dblclick();
    await button(page, 'Oui, mes photos sont bonnes').click();
  };
  // Nothing was paid yet: the next try costs as much.
  await page.route('**/product-lookup', (route) => route.abort());
  await scan();
  await seen(page, /^Impossible de joindre notre serveur/);
  await price.waitFor();
  await page.unroute('**/product-lookup');
  // It looks paid once the credits go elsewhere: without a price in sight none is taken.
  await setBalance(place.backend, person, 6);
  await price.waitFor({ state: 'detached' });
  await scan();
  await seen(page, /^Le coût de cette analyse vient de changer/);
  await seen(page, 'Coût : 3 crédits · Solde : 6');
  expect(await balanceOf(person)).toBe(6);

  const held: (() => void)[] = [];
  await page.route('**/product-lookup', async (route) => {
    await route.fetch();
    await new Promise<void>((resolve) => held.push(resolve));
    await route.abort();
  });
  await scan();
  await expect.poll(() => balanceOf(person)).toBe(3);
  // Long enough for the screen to hear of it: what was agreed to stays all the same.
  await page.waitForTimeout(1500);
  expect(await page.getByText('Coût : 3 crédits · Solde : 6').count()).toBe(1);
  held[0]!();
  await seen(page, /^Impossible de joindre notre serveur/);
  await price.waitFor({ state: 'detached' });
  // What is paid is not offered again, however many answers get lost.
  await scan();
  await expect.poll(() => held.length).toBe(2);
  expect(await price.count()).toBe(0);
  held[1]!();
  await seen(page, /^Impossible de joindre notre serveur/);
  expect(await price.count()).toBe(0);
  // Nor after a photo was added and taken out, but once a failed analysis has given back what it took.
  await addPhotos(page, [photoOf('lait')]);
  await price.waitFor();
  await button(page, 'Retirer cette photo').last().click();
  await price.waitFor({ state: 'detached' });
  await setBalance(place.backend, person, 6);
  await price.waitFor();
  await page.unroute('**/product-lookup');
  await setBalance(place.backend, person, 0);
  await scan();
  await seen(page, /^Confiance de l'analyse/);
  expect(await balanceOf(person)).toBe(0);
});

test('a scan whose screen was left ends in the history, and each identity has its own', async () => {
  const person = await makePerson(place.backend);
  const shop = await makePage(place.backend, person, { name: 'Chez Awa' });
  await setBalance(place.backend, person, 5);
  const { db } = place.backend;
  await db.query('update scanner_credit_wallets set balance = 4 where page_id = $1', [shop]);
  await db.query(
    `insert into assistant_conversations (account_id, page_id, title, context_kind)
     values ($1, null, 'Ma peau', 'NONE'), (null, $2, 'Nos soins', 'NONE')`,
    [person.id, shop],
  );
  const page = await place.open(person, '/hub');
  const lookUp = await holdBack(page, '**/product-lookup');
  await button(page, 'Vérifier un produit').click();
  await addPhotos(page, [photoOf('karite')]);
  await page.getByRole('radio', { name: 'Marque internationale connue' }).click();
  await button(page, 'Vérifier').click();
  await button(page, 'Oui, mes photos sont bonnes').click();
  await seen(page, 'Lecture en cours…');
  await button(page, 'Retour').last().click();
  await seen(page, 'Analyser ma peau');
  lookUp();
  await button(page, 'Vérification produit').waitFor();
  expect(new URL(page.url()).pathname).toBe('/hub');

  const become = async (name: RegExp) => {
    await page.goto('/switch-profile');
    await page.getByRole('button', { name }).click();
    await page.waitForURL((url) => url.pathname !== '/switch-profile');
  };
  const expectOwn = async (balance: string, conversation: string, foreign: string) => {
    await page.goto('/product-authenticity/capture');
    await seen(page, balance);
    await page.goto('/assistant');
    await seen(page, conversation);
    expect(await page.getByText(foreign).count()).toBe(0);
  };
  await become(/Chez Awa/);
  await expectOwn('Solde : 4', 'Nos soins', 'Ma peau');
  await page.goto('/scan-history');
  await seen(page, "Aucune vérification pour l'instant.");
  await button(page, 'Retour').click();
  await seen(page, 'Analyser ma peau');
  expect(await page.getByText('Récents').count()).toBe(0);

  await become(/Personne/);
  await expectOwn('Ton solde (2 crédits)', 'Ma peau', 'Nos soins');
  await page.goto('/scan-history');
  await button(page, 'Vérification produit').waitFor();
});

test('a limit that staff lowered meanwhile tells how many photos to take out', async () => {
  const person = await makePerson(place.backend);
  await setBalance(place.backend, person, 5);
  const setLimit = (value: number) =>
    place.backend.db.query(
      `update platform_settings set value = $1 where key = 'SCANNER_AUTHENTICITY_MAX_PHOTOS'`,
      [value],
    );
  await setLimit(5);
  const page = await place.open(person, '/product-authenticity/capture');
  await addPhotos(page, [photoOf('serum'), photoOf('aloe')]);
  await page.getByRole('radio', { name: 'Marque internationale connue' }).click();
  // The screen has read the limit.
  await seen(page, '2/5 photos');
  await setLimit(1);
  await button(page, 'Vérifier').click();
  await button(page, 'Oui, mes photos sont bonnes').click();
  await seen(page, /^Il y a trop de photos pour cette analyse/);
  await seen(page, 'Une seule photo est possible : retire les autres');
  expect(await balanceOf(person)).toBe(5);
  await button(page, 'Retirer cette photo').last().click();
  await button(page, 'Vérifier').click();
  await button(page, 'Oui, mes photos sont bonnes').click();
  await seen(page, /^Confiance de l'analyse/);
  await setLimit(6);
});

test('an empty file is told apart from the photos that are there', async () => {
  const page = await place.open(await place.member(), '/product-authenticity/capture');
  const empty = { name: 'vide.jpg', mimeType: 'image/jpeg', buffer: Buffer.alloc(0) };
  await addPhotos(page, [empty]);
  await seen(page, 'Impossible de récupérer cette photo.');
  await addPhotos(page, [photoOf('serum'), empty]);
  await seen(page, "1 photo n'a pas pu être ajoutée");
  await seen(page, '1/6 photos');
});
