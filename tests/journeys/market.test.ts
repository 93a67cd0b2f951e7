/*
 * Plays buyers and sellers against each other through the browser, from shop and cart to order,
 * cancellation, search and shared links. Each test makes a shop with `makeShop`, opens pages for
 * its people, and uses `query` to change or read rows behind the page's back. Slow and broken
 * networks are made with `holdBack`, which keeps requests waiting until the function it returns is
 * called, and with `page.route`. The backend is shared, so shops of the same name pile up and rows
 * are mostly looked up by the shop's id; the few queries without such a filter depend on what
 * earlier tests left.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { makePage } from '../person.ts';
import { button, faultyControls, holdBack, openPlace, press } from './browser.ts';

const place = openPlace();
/**
 * Goes straight to the database, past the app and its API. The row type is the caller's word:
 * nothing checks it against the columns.
 */
const query = async <T>(sql: string, values: unknown[] = []) =>
  (await place.backend.db.query<T>(sql, values)).rows;

/**
 * The totals expected below come from these prices and the 10 % code: two soaps are 5000 less 500,
 * so 4500.
 */
const PRODUCTS = { 'Savon noir': 2500, 'Crème Éclat': 4000 };

/**
 * Gives a new owner and shop per call, with the same names again, so a test with two shops has to
 * tell them apart by id.
 */
async function makeShop() {
  const owner = await place.member('Awa');
  const shop = await makePage(place.backend, owner, { name: 'Chez Awa', tier: 'PRO' });
  for (const [name, price] of Object.entries(PRODUCTS)) {
    await query(
      `insert into products (page_id, name, categories, price_amount) values ($1, $2, '{SAVON}', $3)`,
      [shop, name, price],
    );
  }
  await query(
    `insert into promotions (page_id, code, discount_type, discount_value, scope)
     values ($1, 'PROMO1', 'PERCENTAGE', 10, 'ALL_PRODUCTS')`,
    [shop],
  );
  return { owner, shop };
}

/**
 * Exact, because the name would otherwise match any part of a label and ignore case.
 */
const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true });

test('a buyer orders with a promo code, and the shop finds the same total and writes back', async () => {
  const { owner, shop } = await makeShop();
  const fanta = await place.member('Fanta');
  await query(`update accounts set declared_phone = '+242061234567' where id = $1`, [fanta.id]);
  const buyer = await place.open(fanta, `/shop/${shop}`);
  await button(buyer, 'Savon noir').first().click();
  await buyer.waitForURL('**/produit/*');
  await button(buyer, 'Ajouter au panier').filter({ visible: true }).first().click();
  await buyer.getByText('Ajouté au panier').filter({ visible: true }).first().waitFor();
  await expect.poll(() => button(buyer, 'Panier').textContent()).toContain('1');
  await press(buyer, 'Panier');
  await press(buyer, 'Augmenter la quantité');
  await buyer.getByText('2', { exact: true }).waitFor();
  await expect.poll(() => faultyControls(buyer)).toEqual([]);
  await press(buyer, 'Commander auprès de Chez Awa');

  await field(buyer, 'Code promo (optionnel)').fill('rien');
  await press(buyer, 'Appliquer');
  await buyer.getByText('Code promo invalide ou expiré.').waitFor();
  // Typed in small letters while stored in capitals, so the lookup has to ignore case.
  await field(buyer, 'Code promo (optionnel)').fill('promo1');
  // The route has to be in place before the press, or the preview could be answered before the
  // button is looked at.
  const letGo = await holdBack(buyer, '**/rpc/preview_cart_order');
  await press(buyer, 'Appliquer');
  // Ordered now, it would cost the full price.
  await expect
    .poll(() => button(buyer, 'Notifier la boutique de ta commande').isDisabled())
    .toBe(true);
  letGo();
  await buyer.getByText('Code PROMO1').waitFor();
  await buyer.getByText('4500 XAF').waitFor();
  await press(buyer, 'Notifier la boutique de ta commande');
  await buyer.getByText('Boutique notifiée').waitFor();
  await press(buyer, 'Retour');
  await buyer.getByText('Ton panier est vide.').waitFor();

  // The shop's id as third argument opens the page with the owner acting as her shop.
  const seller = await place.open(owner, `/page/${shop}/reservations`, shop);
  await seller.getByRole('heading', { name: 'Réservations' }).waitFor();
  await seller.getByText('Panier : 2× Savon noir').waitFor();
  await seller.getByText('Total 4500 XAF').waitFor();
  await press(seller, 'Voir le détail de la commande');
  await seller.getByText('Sous-total').waitFor();
  await seller.getByText('Remise (code PROMO1)').waitFor();
  await seller.getByText('+242061234567').waitFor();
  await press(seller, 'Écrire un message à cette personne');
  await field(seller, 'Ton message…').fill('Bonjour Fanta, je livre demain.');
  await press(seller, 'Envoyer le message');
  // Either the word is somewhere in the address, or it ends in 36 characters of hex digits and
  // hyphens, the shape of a conversation's id.
  await seller.waitForURL(/messages|\/[0-9a-f-]{36}$/);
  await buyer.goto('/messages');
  await buyer.getByText('Bonjour Fanta, je livre demain.').click();
  await buyer.getByRole('article').getByText('Bonjour Fanta, je livre demain.').waitFor();
});

test('with large words every button of a product and a cart stays within reach', async () => {
  const { shop } = await makeShop();
  const [product] = await query<{ id: string }>('select id from products where page_id = $1', [
    shop,
  ]);
  // Text at 200 % on a phone of 360 px.
  const page = await place.open(await place.member(), `/produit/${product!.id}`);
  await page.setViewportSize({ width: 180, height: 370 });
  // Gives the names of buttons that reach past the right edge, so a failure says which. The parts
  // inside are measured too, since an icon or a word can stick out of a button whose own box fits.
  const beyond = () =>
    page
      .getByRole('button')
      .filter({ visible: true })
      .evaluateAll((all) =>
        all
          .filter((it) =>
            [it, ...it.querySelectorAll('*')].some(
              (part) => part.getBoundingClientRect().right > innerWidth,
            ),
          )
          .map((it) => it.getAttribute('aria-label') ?? it.textContent),
      );
  await button(page, 'Ajouter au panier').last().click();
  await expect.poll(() => button(page, 'Panier').textContent()).toContain('1');
  await expect.poll(beyond).toEqual([]);
  await press(page, 'Panier');
  // Without a line on screen the check after it would pass on a cart that is still loading.
  await button(page, 'Retirer ce produit du panier').waitFor();
  await expect.poll(beyond).toEqual([]);
});

test('a number that is kept private is not given, and an order is cancelled in two presses', async () => {
  const { owner, shop } = await makeShop();
  const fanta = await place.member('Fanta');
  const buyer = await place.open(fanta, `/shop/${shop}`);
  // Nothing is heard of the first tap yet: the next ones mean the same.
  const add = await holdBack(buyer, '**/rpc/add_to_cart');
  // Three taps while the first request is held must add one piece, not three.
  for (let tap = 0; tap < 3; tap++) await button(buyer, 'Ajouter au panier').first().click();
  add();
  await expect.poll(() => button(buyer, 'Panier').textContent()).toContain('1');
  await press(buyer, 'Panier');
  // Ticked only where there is a number to share.
  const sharing = buyer.getByRole('checkbox');
  await expect.poll(() => sharing.isChecked()).toBe(false);
  // The first look was without a number. After the reload the box is ticked, and the click below
  // unticks it again.
  await query(`update accounts set declared_phone = '+242066123456' where id = $1`, [fanta.id]);
  await buyer.reload();
  await expect.poll(() => sharing.isChecked()).toBe(true);
  await sharing.click();
  await press(buyer, 'Commander auprès de Chez Awa');
  await buyer
    .getByText('Numéro non partagé — la boutique pourra te contacter par message.')
    .waitFor();
  // The price rises while the buyer reads.
  await query('update products set price_amount = price_amount + 100 where page_id = $1', [shop]);
  // The total on screen is from before the rise, so this press is refused; the later ones go by
  // the new price.
  await press(buyer, 'Notifier la boutique de ta commande');
  await buyer.getByText('Ton panier a changé entre-temps.').waitFor();
  // A code that was only typed counts as well, or stops the order.
  const code = field(buyer, 'Code promo (optionnel)');
  await code.fill('rien');
  await press(buyer, 'Notifier la boutique de ta commande');
  await buyer.getByText('Code promo invalide ou expiré.').waitFor();
  await code.fill('promo1');
  await press(buyer, 'Notifier la boutique de ta commande');
  await buyer.getByText('Boutique notifiée').waitFor();
  // The dearer cream comes first in the shop: 4000 plus 100 is 4100, less 10 % is 3690. One row
  // also shows that the refused presses stored nothing.
  const orders = await query('select total_amount::int from orders where page_id = $1', [shop]);
  expect(orders).toEqual([{ total_amount: 3690 }]);

  const seller = await place.open(owner, `/page/${shop}/reservations`, shop);
  // The first tap turns the button into its own confirmation, so the second falls on a button that
  // asks to confirm.
  await button(seller, 'Annuler cette commande').dblclick();
  await button(seller, "Confirmer l'annulation ?").waitFor();
  // The second of two quick taps must not confirm.
  await seller.waitForTimeout(600);
  await press(seller, "Confirmer l'annulation ?");
  await seller.getByText('— annulé').waitFor();
  await press(seller, 'Voir le détail de la commande');
  await seller.getByText('Numéro non partagé').waitFor();
});

test('a cart of hundreds of lines shows those in sight, and the rest as it is scrolled', async () => {
  const { shop } = await makeShop();
  const buyer = await place.member();
  // One statement for both tables: the cart lines are made from the ids that the insert returns,
  // as a statement can't see its own new rows in `products`.
  await query(
    `with many as (
       insert into products (page_id, name, price_amount)
       select $1, 'Savon ' || n, 100 from generate_series(1, 190) n returning id)
     insert into cart_items (account_id, product_id, quantity) select $2, id, 1 from many`,
    [shop, buyer.id],
  );
  const page = await place.open(buyer, '/cart');
  const rows = button(page, 'Retirer ce produit du panier');
  await rows.first().waitFor();
  // Of 190 lines fewer than 60 may be in the document. The wait for a first one comes before, as
  // none at all would pass as well.
  await expect.poll(() => rows.count()).toBeLessThan(60);
  // The wheel scrolls what lies under the pointer, so it has to be over the list.
  await page.mouse.move(200, 400);
  const order = button(page, 'Commander auprès de Chez Awa');
  // Scrolled again at each try, because lines drawn on the way can move the end further down.
  await expect
    .poll(async () => {
      await page.mouse.wheel(0, 10_000);
      return order.isVisible();
    })
    .toBe(true);
});

test('each press on a quantity counts, however slow the network is', async () => {
  const { shop } = await makeShop();
  const page = await place.open(await place.member(), `/shop/${shop}`);
  await button(page, 'Ajouter au panier').first().click();
  await press(page, 'Panier');
  const more = button(page, 'Augmenter la quantité');
  await more.waitFor();
  // Holds the changes to a stored line, which are addressed by its id; adding a product goes
  // another way.
  const letGo = await holdBack(page, '**/cart_items?id=*');
  // With the requests held, these numbers have to come from the page itself.
  for (const count of [2, 3, 4]) {
    await more.click();
    await page.getByText(String(count), { exact: true }).waitFor();
  }
  await more.click();
  // One piece from the shop and four presses make 5, but the server hasn't heard of them all: an
  // order made now could be for fewer.
  expect(await button(page, 'Commander auprès de Chez Awa').isDisabled()).toBe(true);
  letGo();
  await button(page, 'Commander auprès de Chez Awa').click();
  await page.getByText('5×').waitFor();

  // Meanwhile the cart was emptied on another device.
  await page.goBack();
  await more.waitFor();
  // Clears the whole table, so any carts left by earlier tests go too; later tests count its rows
  // without a filter.
  await place.backend.db.query('delete from cart_items');
  await more.click();
  await page.getByText("tu n'y as plus accès", { exact: false }).waitFor();
  await more.waitFor({ state: 'detached' });
});

test('two devices with the same cart each change it by what was pressed there', async () => {
  const { shop } = await makeShop();
  const buyer = await place.member();
  const page = await place.open(buyer, `/shop/${shop}`);
  await button(page, 'Ajouter au panier').first().click();
  await press(page, 'Panier');
  const other = await place.open(buyer, '/cart');
  const quantity = (of: Page, count: string) => of.getByText(count, { exact: true }).waitFor();
  await quantity(other, '1');
  for (const count of ['2', '3', '4']) {
    await press(page, 'Augmenter la quantité');
    await quantity(page, count);
  }
  // No account is asked for, so this holds while the table has no other line.
  await expect.poll(() => query('select quantity from cart_items')).toEqual([{ quantity: 4 }]);
  // One less, and not none at all.
  await press(other, 'Diminuer la quantité');
  // The other device last showed 1 while 4 were stored. Sending the result of its own sum, 0,
  // would remove the line; sending the difference gives 3.
  await quantity(other, '3');
  await press(page, 'Augmenter la quantité');
  // The same from the first device: it last showed 4, and one more than the stored 3 is 4, not 5.
  await expect.poll(() => query('select quantity from cart_items')).toEqual([{ quantity: 4 }]);
  await press(other, 'Retirer ce produit du panier');
  await other.getByText('Ton panier est vide.').waitFor();
  // A select without columns gives an empty object per row, so an empty list means no rows.
  expect(await query('select from cart_items')).toEqual([]);
});

test('an order whose answer was lost is told as sent once it is tried again', async () => {
  const { shop } = await makeShop();
  const page = await place.open(await place.member('Fanta'), `/shop/${shop}`);
  await button(page, 'Ajouter au panier').first().click();
  await press(page, 'Panier');
  await press(page, 'Commander auprès de Chez Awa');
  await page.route('**/rpc/submit_cart_order', async (route) => {
    // The order really goes through here, and `abort` at the end loses the answer.
    await route.fetch();
    // Who comes back to the page long enough after would have the cart read again, which is empty by now.
    await page.waitForTimeout(2100);
    await page.evaluate(() =>
      document.dispatchEvent(new Event('visibilitychange', { bubbles: true })),
    );
    await page.waitForTimeout(500);
    await route.abort();
  });
  await press(page, 'Notifier la boutique de ta commande');
  await page.getByRole('alert').waitFor();
  await page.unroute('**/rpc/submit_cart_order');
  // Sent a second time with the server's cart already empty, it has to be recognised as the order
  // made before.
  await press(page, 'Notifier la boutique de ta commande');
  await page.getByText('Boutique notifiée').waitFor();
  const orders = await query('select id from orders where page_id = $1', [shop]);
  expect(orders).toHaveLength(1);
});

test('whoever leaves while an order is on its way is told what became of it', async () => {
  const { shop } = await makeShop();
  const page = await place.open(await place.member('Fanta'), `/shop/${shop}`);
  await button(page, 'Ajouter au panier').first().click();
  await press(page, 'Panier');
  // Orders, goes back to the cart while the request is held, and lets go after whatever happens
  // meanwhile, so that the answer finds the checkout left behind.
  const leaveWhileSending = async (meanwhile?: () => Promise<unknown>) => {
    await press(page, 'Commander auprès de Chez Awa');
    const letGo = await holdBack(page, '**/rpc/submit_cart_order');
    await press(page, 'Notifier la boutique de ta commande');
    await press(page, 'Retour');
    await meanwhile?.();
    letGo();
  };
  await leaveWhileSending(async () => {
    await press(page, 'Augmenter la quantité');
    // Let go sooner, the order could overtake the change and be accepted. With 2 stored while 1
    // was ordered, the server has to refuse it.
    await expect.poll(() => query('select quantity from cart_items')).toEqual([{ quantity: 2 }]);
  });
  await page.getByText('Ton panier a changé entre-temps.').waitFor();
  // This time nothing changes on the way, and the cart of 2 is accepted.
  await leaveWhileSending();
  await page.getByText('Chez Awa a reçu ton panier et va te contacter.').waitFor();
  await page.getByText('Ton panier est vide.').waitFor();
});

test('whoever orders what the shop has just withdrawn is told so, and finds the rest in the cart', async () => {
  const buyer = await place.member('Fanta');
  const { shop } = await makeShop();
  const { shop: other } = await makeShop();
  // One soap of each shop in the cart, so something is left when the first shop withdraws its
  // products.
  await query(
    `insert into cart_items (account_id, product_id, quantity)
     select $1, id, 1 from products where page_id in ($2, $3) and name = 'Savon noir'`,
    [buyer.id, shop, other],
  );
  const page = await place.open(buyer, `/checkout/${shop}`);
  const order = button(page, 'Notifier la boutique de ta commande');
  await order.waitFor();
  // Marked as deleted, not removed, and after checkout has read the cart.
  await query('update products set deleted_at = now() where page_id = $1', [shop]);
  await order.click();
  await order.waitFor({ state: 'detached' });
  await page.getByText('Ton panier ne contient plus rien de cette boutique.').waitFor();
  await press(page, 'Retour');
  await button(page, 'Commander auprès de Chez Awa').waitFor();
});

test('a shop cancels several orders without waiting for each', async () => {
  const { owner, shop } = await makeShop();
  const buyer = await place.member('Fanta');
  await query(
    `insert into orders (page_id, buyer_account_id, contact_name, total_amount)
     select $1, $2, 'Fanta', 100 from generate_series(1, 2)`,
    [shop, buyer.id],
  );
  const page = await place.open(owner, `/page/${shop}/reservations`, shop);
  const letGo = await holdBack(page, '**/rpc/page_cancel_order');
  // Counts the orders that can still be cancelled. With the first request held, the second order
  // has to be offered all the same.
  for (let left = 2; left > 0; left--) {
    await expect.poll(() => button(page, 'Annuler cette commande').count()).toBe(left);
    await button(page, 'Annuler cette commande').first().click();
    await page.waitForTimeout(600);
    await press(page, "Confirmer l'annulation ?");
  }
  letGo();
  await expect.poll(() => page.getByText('— annulé').count()).toBe(2);
});

test('a first message that was lost is sent again, without a second contact', async () => {
  const { shop } = await makeShop();
  const [product] = await query<{ id: string }>('select id from products where page_id = $1', [
    shop,
  ]);
  const page = await place.open(await place.member(), `/contact-seller/${product!.id}`);
  await field(page, 'Message à la vendeuse').fill('Il en reste ?');
  // Blocks the message and not the making of the contact, so the first press can leave a contact
  // without its message.
  await page.route('**/rest/v1/messages*', (route) => route.abort());
  await press(page, 'Envoyer');
  await page.getByRole('alert').waitFor();
  await page.unroute('**/rest/v1/messages*');
  await press(page, 'Envoyer');
  await page.getByText('Mise en relation enregistrée').waitFor();
  // Both counts are by a product made for this test, so other rows don't disturb. The cast gives
  // plain numbers where `count` is a bigint, which drivers may hand over as text.
  const [made] = await query(
    `select (select count(*)::int from seller_contacts where product_id = $1) as contacts,
       (select count(*)::int from messages where source_product_id = $1) as messages`,
    [product!.id],
  );
  expect(made).toEqual({ contacts: 1, messages: 1 });
});

test('ranges that could not be read are asked for again', async () => {
  const { shop } = await makeShop();
  await query(`insert into product_ranges (page_id, name) values ($1, 'Les essentiels')`, [shop]);
  // Starts elsewhere, so the route is in place before the shop asks for its ranges.
  const page = await place.open(await place.member(), '/discover');
  await page.route('**/rest/v1/product_ranges*', (route) => route.abort());
  await page.goto(`/shop/${shop}`);
  await page.getByRole('tab', { name: 'Nos gammes' }).click();
  await button(page, 'Réessayer').waitFor();
  await page.unroute('**/rest/v1/product_ranges*');
  await press(page, 'Réessayer');
  await button(page, 'Les essentiels').first().waitFor();
});

test('search finds by any spelling, a page at a time, and filters for those with a plan', async () => {
  // The shops of the other journeys sell the same.
  await query('update products set deleted_at = now()');
  const { shop } = await makeShop();
  // Number 1 is the newest and number 5 the oldest, one hour apart. Number 3 alone has an old
  // price, 100 against 80, which is 20 % off.
  await query(
    `insert into products (page_id, name, price_amount, compare_at_price_amount, created_at)
     select $1, 'Crème numéro ' || n, 80, case when n = 3 then 100 end, now() - n * interval '1 hour'
     from generate_series(1, 5) n`,
    [shop],
  );
  const other = await place.member();
  const closed = await makePage(place.backend, other, { name: 'Crème suspendue' });
  await query(
    `insert into products (page_id, name, deleted_at)
     values ($1, 'Crème supprimée', now()), ($2, 'Crème cachée', null)`,
    [shop, closed],
  );
  // This hides 'Crème cachée' through its Page, whereas 'Crème supprimée' is marked itself: two
  // ways to be left out.
  await query(`update pages set verification_status = 'SUSPENDED' where id = $1`, [closed]);
  const person = await place.member('Fanta');
  const page = await place.open(person, '/discover');
  const search = page.getByRole('searchbox', { name: 'Champ de recherche' });
  await search.fill('creme');
  await button(page, 'Crème Éclat').or(page.getByText('Crème Éclat')).first().waitFor();
  // Number 5 is the oldest match and has to wait for the second page.
  expect(await page.getByText('Crème numéro 5').count()).toBe(0);
  await press(page, 'Charger plus...');
  await page.getByText('Crème numéro 5').waitFor();
  // Looked at once more has been loaded, so that the later results are covered too.
  expect(await page.getByText(/Crème (suspendue|supprimée|cachée)/).count()).toBe(0);
  await search.fill('xylophone');
  await page.getByText('Aucun résultat pour cette recherche.').waitFor();
  await page.route('**/rpc/search_*', (route) => route.abort());
  await search.fill('savon');
  await button(page, 'Réessayer').waitFor();
  await page.unroute('**/rpc/search_*');
  await press(page, 'Réessayer');
  await page.getByText('Savon noir').waitFor();

  await page.getByRole('switch', { name: 'Recherche++' }).click();
  await page.getByText('Fonctionnalité réservée aux comptes et Pages Premium.').waitFor();
  await query(`update accounts set subscription_tier = 'PREMIUM' where id = $1`, [person.id]);
  await page.reload();
  await search.fill('creme');
  await page.getByRole('switch').click();
  await page.getByRole('checkbox', { name: 'Réduction' }).click();
  await press(page, '10%');
  // 20 % off passes the filter of 10 %, so that is a lower bound. Crème Éclat has no old price and
  // drops out.
  await page.getByText('Crème numéro 3').waitFor();
  await page.getByText('Crème Éclat').waitFor({ state: 'detached' });
});

test('a shared link opens for visitors, and can be read before the app is there', async () => {
  const { shop } = await makeShop();
  const [{ handle } = { handle: '' }] = await query<{ handle: string }>(
    'select handle from pages where id = $1',
    [shop],
  );
  const page = await place.device();
  // Keeps the app's script away, so what is read first comes from the served HTML alone.
  const arrive = await holdBack(page, '**/app-*.js');
  // Returns as soon as the answer begins: the load event would wait for the held script.
  await page.goto(`/boutique/${handle}`, { waitUntil: 'commit' });
  await page.getByText('4000 XAF').waitFor();
  arrive();
  await page.getByText("Aperçu limité — cette Page n'est pas encore vérifiée").waitFor();
  await page.getByText('Boutique', { exact: true }).waitFor();
  // One price, not two: what the app draws has to take the place of what was served.
  await expect.poll(() => page.getByText('4000 XAF').count()).toBe(1);
  await page.goto(`/page/${handle}`);
  await page.getByRole('heading', { name: 'Chez Awa' }).waitFor();
  await page.getByText('Boutique', { exact: true }).waitFor();
  // Whoever is signed in can do more with it.
  const member = await place.open(await place.member(), `/boutique/${handle.toUpperCase()}`);
  await press(member, 'Accéder à la boutique');
  await button(member, 'Savon noir').first().waitFor();
  await page.goto('/page/personne.ici');
  await page.getByText("Cette Page n'existe pas ou n'est plus disponible.").waitFor();
});

test('a shop whose owner was suspended is closed to its buyers, who are told so', async () => {
  const { owner, shop } = await makeShop();
  const buyer = await place.open(await place.member('Fanta'), `/shop/${shop}`);
  await button(buyer, 'Ajouter au panier').first().click();
  await expect.poll(() => button(buyer, 'Panier').textContent()).toContain('1');
  // The owner's account is suspended and the shop's own row left alone, so the shop has to follow
  // its owner.
  await query(`update accounts set status = 'SUSPENDED' where id = $1`, [owner.id]);
  await buyer.goto('/cart');
  await buyer.getByText('Indisponible').waitFor();
  await press(buyer, 'Chez Awa');
  await buyer.getByRole('heading', { name: 'Boutique suspendue' }).waitFor();
  await press(buyer, 'Retour');
  await buyer.getByText('Indisponible').waitFor();
  await buyer.goto(`/shop/${shop}`);
  await buyer.getByRole('heading', { name: 'Boutique suspendue' }).waitFor();
  await press(buyer, 'Voir la Page');
  // The Page lies behind the notice then: no second copy of it opens.
  await press(buyer, 'Accéder à la boutique');
  await press(buyer, 'Voir la Page');
  await press(buyer, 'Message');
  await buyer.getByText('Ce compte ou cette Page ne peut pas recevoir de message.').waitFor();
  // Back once and at the start: copies piled up by going to and fro would come first.
  await press(buyer, 'Retour');
  await buyer.waitForURL((url) => url.pathname === '/');
});
