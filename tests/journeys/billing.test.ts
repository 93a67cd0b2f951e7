/*
 * Plays the buying, ending and refunding of plans, scans, credits and questions, from the buyer's
 * screens and the staff's. A journey usually sends a payment request through the checkout form,
 * waits until the screen says it was sent, and then answers in the operator's place with a
 * callback. That order matters, since the answer is looked up among the buyer's pending payments.
 * Direct SQL and calls by other people stand for whatever happens meanwhile, and the open page has
 * to take it in.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { sendCallback } from '../../local/functions/payments/stand-in.ts';
import { runTimedWork } from '../../local/timers.ts';
import { joinTeam, makePage, makePerson, makeStaff, type Person } from '../person.ts';
import { button, faultyControls, openPlace } from './browser.ts';
import { rememberSession } from './device.ts';
import { addPhotos, photoOf } from './scans.ts';
import { settled } from './settled.ts';

/**
 * The long payment time keeps requests pending until a test answers them, so the waiting screens
 * can be examined and left at leisure.
 */
const place = openPlace(async (backend) => {
  // The journeys tell when the phone's owner answers.
  backend.settings.paymentSeconds = 3600;
  // Brings the operators.
  await runTimedWork(backend);
});

const seen = (page: Page, text: string | RegExp) =>
  page.getByText(text).filter({ visible: true }).first().waitFor();

/**
 * Stops at the click and does not wait for an outcome, because callers expect different ones: a
 * sent request, a changed offer or a lost answer.
 */
async function payWith(page: Page, number: string) {
  await page.getByRole('textbox', { name: 'Numéro Mobile Money' }).fill(number);
  await page.getByRole('radio', { name: 'Fleuve Money' }).click();
  await button(page, 'Envoyer la demande').click();
}

/**
 * Needs a pending payment: with none, the first row is missing and this throws. With several, the
 * query sets no order, so tests answer one before they ask for the next. Without a paid amount the
 * full price is reported; 200 for a price of 300 plays a payment that fell short.
 */
async function answerPrompt({ id }: Person, answer: 'SUCCEEDED' | 'FAILED', paid?: number) {
  const { rows } = await place.backend.db.query<{ id: string; amount: number }>(
    `select id, amount from payments where account_id = $1 and status = 'PENDING'`,
    [id],
  );
  await sendCallback(place.backend, rows[0]!.id, answer, paid ?? rows[0]!.amount);
}

const passesOf = async ({ id }: Person) =>
  (
    await place.backend.db.query('select status from scanner_scan_passes where account_id = $1', [
      id,
    ])
  ).rows;

test('a person chooses Premium, pays by Mobile Money and ends it again', async () => {
  const awa = await place.member('Awa');
  const page = await place.open(awa, '/profile');
  await button(page, 'Paramètres').click();
  await button(page, 'Abonnement').click();

  await button(page, 'Formule actuelle').waitFor();
  expect(await button(page, 'Rester en Gratuit').count()).toBe(0);
  await expect.poll(() => faultyControls(page)).toEqual([]);
  await button(page, 'Choisir Premium').click();
  await seen(page, 'Moyen de paiement');
  await seen(page, /^Premium$/);
  await seen(page, '2 000 FCFA/mois');
  await button(page, 'Continuer').click();
  await page.getByRole('textbox', { name: 'Numéro Mobile Money' }).waitFor();
  await expect.poll(() => faultyControls(page)).toEqual([]);
  // Sent with the number still empty, which the form refuses by itself with a message.
  await button(page, 'Envoyer la demande').click();
  await seen(page, "Ce numéro n'est pas valide.");
  await payWith(page, '06 612 34 56');
  await seen(page, 'Demande transmise à ton opérateur');

  await answerPrompt(awa, 'SUCCEEDED');
  await seen(page, 'Paiement confirmé');
  await button(page, 'Continuer').click();
  // Label and value are neighbours in one block, so their texts run together without a space. The
  // anchors keep out larger blocks that merely contain them.
  await page
    .locator('div', { hasText: /^Mobile MoneyEn cours$/ })
    .first()
    .waitFor();
  await seen(page, 'Mon abonnement');
  await seen(page, /^Premium$/);
  for (const date of ['Date de début', 'Date de fin']) {
    // As above, the label is directly followed by its value, here a date such as 01/02/2030. The
    // backslashes are doubled because the pattern is built from a string.
    await page
      .locator('div', { hasText: new RegExp(`^${date}\\d\\d/\\d\\d/\\d{4}$`) })
      .first()
      .waitFor();
  }
  await seen(page, '30 crédits restants');

  await button(page, 'Annuler').last().click();
  await button(page, 'Résilier mon abonnement').click();
  await button(page, 'Oui, résilier').click();
  await seen(page, "Formule Gratuite — sans date d'expiration.");

  // The checkout is closed behind them.
  await button(page, 'Retour').last().click();
  // Back from the ended subscription must land on the choice of plans, not on the payment form or
  // its result.
  await seen(page, 'Choisis ta formule');
});

test('back leads nowhere to pay a plan once more, neither from waiting nor afterwards', async () => {
  const page = await place.open(await makePerson(place.backend), '/plans');
  const isAtPlans = () => expect.poll(() => new URL(page.url()).pathname).toBe('/plans');
  // Ends on the waiting screen with navigation at rest; going back earlier could start from a
  // history entry that is about to be replaced.
  const request = async () => {
    await button(page, 'Choisir Premium').click();
    await button(page, 'Continuer').click();
    await payWith(page, '06 612 34 56');
    await seen(page, 'Demande transmise à ton opérateur');
    await settled(page);
  };
  await request();
  // Back while the payment is pending skips the form that was filled in. The second request then
  // shows that the plans can still be used from there.
  await page.goBack();
  await isAtPlans();
  await request();
  await button(page, 'Annuler').click();
  await seen(page, 'Mon abonnement');
  await settled(page);
  // This time the waiting screen was left by its own button, and back must still pass over the
  // checkout.
  await page.goBack();
  await isAtPlans();
});

test('a plan asked for by card reaches staff, who give it for its month', async () => {
  const buyer = await place.member('Fanta');
  const page = await place.open(buyer, '/checkout/card?for=profile&tier=PREMIUM');
  await page.getByLabel('Nom du titulaire').fill('Fanta');
  await page.getByLabel('Numéro de carte').fill('4242 4242 4242 4242');
  await page.getByLabel("Date d'expiration").fill('12/99');
  await page.getByLabel('Code de sécurité (CVC)').fill('123');
  await button(page, 'Envoyer la demande').click();
  await seen(page, /activé manuellement par un administrateur/);
  await button(page, 'Annuler').click();
  // Asking by card grants nothing yet: the buyer stays on the free plan until staff act.
  await seen(page, /^Gratuit$/);

  const staff = await place.open(await makeStaff(place.backend), '/billing/dashboard');
  await seen(staff, 'Demande la formule Premium : 2 000 FCFA pour un mois');
  await button(staff, 'Activer un mois').click();
  await button(staff, 'Activer').click();
  await button(staff, 'Activé pour un mois').waitFor();
  // The buyer's page was not reloaded; it learns of the activation while open.
  await seen(page, /^Premium$/);
});

test('whoever chooses another plan, or ends theirs, reads first what becomes of the ones they have', async () => {
  const owner = await makePerson(place.backend);
  const shop = await makePage(place.backend, owner, { name: 'Chez Binta' });
  // Binds the Page's id as $1 for whatever text it gets, so each statement passed in has to use
  // that parameter.
  const sql = (text: string) => place.backend.db.query(text, [shop]);
  await sql(`select private.start_plan(null, $1, 'PAGE_BRAND', 'MOBILE_MONEY', 50000)`);
  const page = await place.open(owner, `/subscription?pageId=${shop}`);
  // The plan's screen opens for the Page after its owner switches to acting as it.
  await button(page, 'Devenir Chez Binta').click();
  await seen(page, /^Marque$/);
  const checkout = (tier: string) =>
    page.goto(`/checkout/mobile-money?for=page&pageId=${shop}&tier=${tier}`);
  await checkout('PRO');
  await seen(page, 'Ta formule Marque va prendre fin');
  // What is left of the old plan is turned into days of the new one. With 50 000 FCFA just paid
  // and Pro at 4 950 a month, that is about 10.1 months, a little over 300 days; the pattern
  // accepts 300 to 399.
  await seen(page, /Ce qu'il en reste ajoute 3\d\d\sjours à\sPro/);
  // Spending the plan's scan credits uses up its value too, although hardly any time has passed.
  // The checkout is opened afresh to show the new reckoning.
  await sql('select private.spend_scan_credits(null, $1, 300)');
  await checkout('PRO');
  await seen(page, /il n'en reste rien/);

  // Staff give a plan while the form is filled in.
  await sql(`select private.start_plan(null, $1, 'PAGE_BUSINESS')`);
  await payWith(page, '06 612 34 56');
  await seen(page, /Cette offre vient de changer/);
  await seen(page, "Ta formule Business va s'interrompre");
  // The first press was answered with the changed offer instead of a request. Now that the new
  // notice has been shown, the same form is accepted.
  await button(page, 'Envoyer la demande').click();
  await seen(page, 'Demande transmise à ton opérateur');

  await page.goto(`/cancel?for=page&pageId=${shop}`);
  // Ending the gift uncovers the paid plan beneath it, and the screen says so before anything is
  // confirmed.
  await seen(page, /tu retrouves Marque, déjà payée/);
  // Lets the request reach the server and then drops the answer: the plan is ended, but the page
  // sees a failed connection.
  await page.route('**/rpc/cancel_own_subscription', async (route) => {
    await route.fetch();
    await route.abort();
  });
  await button(page, 'Résilier mon abonnement').click();
  await button(page, 'Oui, résilier').click();
  // Whoever was told to try again would end what they paid for.
  await seen(page, /^Marque$/);
  // The page has to find out for itself that the ending worked. It shows Marque with its own
  // button to end it, and no message that invites another try.
  await button(page, 'Résilier mon abonnement').waitFor();
  await expect
    .poll(() => page.getByText(/Impossible de joindre|rien n'a été résilié/).count())
    .toBe(0);
});

test('a plan is not ended by whoever did not see that a colleague paid for another month', async () => {
  const owner = await makePerson(place.backend);
  const shop = await makePage(place.backend, owner, { name: 'Chez Mariam' });
  // Called again while a plan is running, this stands for a colleague who pays for a further
  // month.
  const payMonth = () =>
    place.backend.db.query(
      `select private.start_plan(null, $1, 'PAGE_PRO', 'MOBILE_MONEY', 4950)`,
      [shop],
    );
  await payMonth();
  const page = await place.open(owner, `/subscription?pageId=${shop}`);
  await button(page, 'Devenir Chez Mariam').click();
  await button(page, 'Annuler').click();
  await button(page, 'Résilier mon abonnement').click();
  await button(page, 'Oui, résilier').waitFor();
  // The confirmation is already open, and the page must withdraw it without a click when the new
  // payment comes in.
  await payMonth();
  await seen(page, /rien n'a été résilié/);

  // Opened by its address, it hears of nothing.
  await page.goto(`/cancel?for=page&pageId=${shop}`);
  await button(page, 'Résilier mon abonnement').click();
  // Paid between the two presses. The page still shows the old state, so the refusal has to come
  // when the ending is confirmed.
  await payMonth();
  await button(page, 'Oui, résilier').click();
  await seen(page, /rien n'a été résilié/);
  // After the refusal the person knows about the added month, so a fresh attempt is accepted and
  // ends the plan.
  await button(page, 'Résilier mon abonnement').click();
  await button(page, 'Oui, résilier').click();
  await seen(page, "Formule Gratuite — sans date d'expiration.");
});

test('money that bought nothing is given back, as its buyer and staff read alike', async () => {
  const buyer = await place.member('Salimata');
  const page = await place.open(
    buyer,
    '/checkout/mobile-money?for=profile&scanAction=SKIN_ANALYSIS&scanQuality=GO',
  );
  await payWith(page, '06 612 34 56');
  await seen(page, 'Demande envoyée à ton opérateur…');
  // 200 of the 300 FCFA asked: too little for the scan, yet money was taken. The screen must
  // promise it back and must not claim that nothing was charged.
  await answerPrompt(buyer, 'SUCCEEDED', 200);
  await seen(page, 'Notre équipe va te rembourser');
  await seen(page, '200 FCFA sur 300');
  expect(await page.getByText(/Rien ne t'a été prélevé/).count()).toBe(0);

  await page.goto('/checkout/mobile-money?for=profile&tier=PREMIUM');
  await payWith(page, '06 612 34 56');
  await seen(page, 'Demande transmise à ton opérateur');
  // The plan is given while the payment for the same plan is pending, so the full 2 000 FCFA that
  // arrive next buy nothing.
  await place.backend.db.query(`select private.start_plan($1, null, 'PROFILE_PREMIUM')`, [
    buyer.id,
  ]);
  await answerPrompt(buyer, 'SUCCEEDED');
  await seen(page, "2 000 FCFA, mais notre équipe t'avait entre-temps donné une formule");
  expect(await page.getByText('Paiement confirmé').count()).toBe(0);

  const [staff, colleague] = [await makeStaff(place.backend), await makeStaff(place.backend)];
  const list = await place.open(staff, '/billing/dashboard');
  await seen(list, '200 FCFA reçus sur 300');
  // The received amount tells the short payment from the other one this buyer is owed.
  const { rows } = await place.backend.db.query<{ id: string }>(
    'select id from payments where account_id = $1 and received = 200',
    [buyer.id],
  );
  // A colleague settles the refund first, while the list on screen still offers it.
  await colleague.client.rpc('admin_settle_refund', { p_payment_id: rows[0]!.id });
  await button(list, 'Marquer comme remboursé').first().click();
  await button(list, 'Remboursé').click();
  await seen(list, /C'est déjà fait/);
  // The settled entry has to leave the list. One refund remains, which is why the next button is
  // found without taking the first of several.
  await expect.poll(() => list.getByText('200 FCFA reçus sur 300').count()).toBe(0);
  await button(list, 'Marquer comme remboursé').click();
  await button(list, 'Remboursé').click();
  await button(page, 'Continuer').click();
  await seen(page, 'Mon abonnement');
  await settled(page);
  // Once both refunds are marked as done, the buyer is no longer told to expect money. Settling
  // first makes sure the absence is not read too early.
  expect(await page.getByText('Notre équipe va te rembourser').count()).toBe(0);

  // One tap ends no plan.
  await list.goto(`/accounts/${buyer.id}`);
  await list.getByRole('radio', { name: 'Gratuit' }).click();
  // Choosing the free tier asks for confirmation first, since the plan given above has no end date
  // and would be lost.
  await seen(list, 'Retirer la formule Premium, donnée sans date de fin ?');
  await button(list, 'Retirer').click();
  await seen(list, 'Palier mis à jour.');
});

test('whoever paid for a Page that is gone, or left it, reads among their own that the money comes back', async () => {
  const owner = await makePerson(place.backend);
  const page = await place.open(owner, '/subscription');
  await seen(page, /^Gratuit$/);
  // Buys by direct call, without the checkout screens. A new key for each call keeps the two
  // purchases apart, and the amount passed as seen matches the price of 500 FCFA.
  const buyFor = (shop: string) =>
    owner.client.rpc('request_assistant_pack_payment', {
      p_pack_code: 'QUESTIONS_10',
      p_page_id: shop,
      p_idempotency_key: crypto.randomUUID(),
      p_payment_method: 'MOBILE_MONEY',
      p_seen: { amount: 500 },
    });
  const shop = await makePage(place.backend, owner);
  await buyFor(shop);
  // The Page goes while its payment is pending, so the success that follows finds nothing to
  // credit.
  await owner.client.rpc('delete_page', { p_page_id: shop });
  await answerPrompt(owner, 'SUCCEEDED');

  const other = await makePage(place.backend, await makePerson(place.backend), {
    name: 'Chez Fanta',
  });
  await joinTeam(place.backend, other, owner, 'EDITOR');
  await buyFor(other);
  // Here the Page lives on, but its buyer has left the team before the answer. Only 200 of the 500
  // FCFA arrive, so this purchase fails as well.
  await owner.client.from('page_members').delete().match({ page_id: other, account_id: owner.id });
  await answerPrompt(owner, 'SUCCEEDED', 200);

  await page.reload();
  await seen(
    page,
    'Nous avons reçu 500 FCFA pour une Page ou un compte qui venait d’être supprimé.',
  );
  // The Page still exists, so the message can name it; the one about the deleted Page speaks in
  // general terms.
  await seen(page, 'Tu avais payé pour la Page Chez Fanta. Nous avons reçu 200 FCFA sur 500');
});

test('a price that changes during the checkout is shown before it is paid', async () => {
  const buyer = await makePerson(place.backend);
  const page = await place.open(
    buyer,
    '/checkout/mobile-money?for=profile&assistantPack=QUESTIONS_10',
  );
  await seen(page, '500 FCFA');
  const price = (amount: number) =>
    place.backend.db.query(
      `update assistant_question_packs set price_amount = $1 where code = 'QUESTIONS_10'`,
      [amount],
    );
  // Raised after the form has shown 500 FCFA, so the request below carries a price that no longer
  // holds.
  await price(2500);
  await payWith(page, '06 612 34 56');
  await seen(page, /Cette offre vient de changer/);
  await seen(page, '2500 FCFA');
  // The number is still filled in, and a second press accepts the price now on screen.
  await button(page, 'Envoyer la demande').click();
  await seen(page, 'Demande envoyée à ton opérateur…');
  // Restores the price, because the purchase in the middle of a discussion looks for a button that
  // reads 500 FCFA.
  await price(500);
});

test('a scan that is paid after its buyer came back from waiting is ready, and not sold again', async () => {
  const buyer = await makePerson(place.backend);
  const page = await place.open(buyer, '/skin-analysis/capture?zone=FACE');
  await addPhotos(page, [photoOf('serum')]);
  await button(page, 'Payer ce scan · 300 FCFA').click();
  await button(page, 'Oui, mes photos sont bonnes').click();
  await payWith(page, '06 612 34 56');
  await button(page, 'Revenir à mon scan').click();
  // The payment is still open at this point, so the scan is offered for sale as before.
  await button(page, 'Payer ce scan · 300 FCFA').waitFor();
  await answerPrompt(buyer, 'SUCCEEDED');
  await seen(page, /Un scan payé est disponible/);
  // Offering the price again beside a paid scan would let the buyer pay twice.
  expect(await button(page, 'Payer ce scan · 300 FCFA').count()).toBe(0);
});

test('questions are bought in the middle of a discussion, which goes on', async () => {
  const buyer = await makePerson(place.backend);
  const { rows } = await place.backend.db.query<{ id: string }>(
    `insert into assistant_conversations (account_id, title, context_kind)
     values ($1, 'Ma routine', 'NONE') returning id`,
    [buyer.id],
  );
  // Gives the discussion a line of text by which the test can tell that it is on screen.
  await place.backend.db.query(
    `insert into assistant_messages (conversation_id, role, status, content) values ($1, 'USER', 'DONE', 'Et le soir ?')`,
    [rows[0]!.id],
  );
  const page = await place.open(buyer, `/assistant/chat?conversationId=${rows[0]!.id}`);
  const isHere = () => seen(page, 'Et le soir ?');
  await isHere();
  await button(page, 'Acheter des questions').click();
  await button(page, '10 questions — 500 FCFA').click();
  await payWith(page, '06 612 34 56');
  await seen(page, 'Demande envoyée à ton opérateur…');
  // Back before the operator has confirmed, the discussion opens by itself when it does.
  await button(page, 'Revenir à la discussion').click();
  await isHere();
  await answerPrompt(buyer, 'SUCCEEDED');
  await seen(page, /10 questions achetées/);
  await settled(page);
  expect(page.url()).toContain(rows[0]!.id);
  await page.goBack();
  // Absence cannot be waited for: the count would be zero at once, before a wrong step back had
  // time to show the form.
  await page.waitForTimeout(500);
  expect(await page.getByRole('textbox', { name: 'Numéro Mobile Money' }).count()).toBe(0);
});

test('a single scan is paid and ready to begin, or refused', async () => {
  const buyer = await makePerson(place.backend);
  const page = await place.device();
  const checkout =
    '/checkout/mobile-money?for=profile&scanAction=PRODUCT_AUTHENTICITY&scanQuality=GO';
  await rememberSession(page, buyer, checkout);

  await seen(page, 'Vérification de produit · Go');
  await payWith(page, '06 612 34 56');
  await seen(page, 'Demande envoyée à ton opérateur…');
  await answerPrompt(buyer, 'FAILED');
  await seen(page, 'Paiement refusé');
  // A refused payment must leave no scan pass behind. The second attempt then starts from a fresh
  // checkout.
  expect(await passesOf(buyer)).toEqual([]);

  await page.goto(checkout);
  await payWith(page, '06 612 34 56');
  await seen(page, 'Demande envoyée à ton opérateur…');
  await answerPrompt(buyer, 'SUCCEEDED');
  // Success moves the page on to the capture screen without a press, with one pass ready for the
  // scan.
  await page.waitForURL('**/product-authenticity/capture');
  expect(await passesOf(buyer)).toHaveLength(1);
});

test('a request whose answer is lost is paid once', async () => {
  const buyer = await makePerson(place.backend);
  const page = await place.open(buyer, '/checkout/mobile-money?for=profile&tier=PREMIUM');
  // Sending with this number brings an alert instead of the message that the request was sent,
  // although a payment may already be recorded.
  await payWith(page, '06 612 34 02');
  await page.getByRole('alert').waitFor();
  await button(page, 'Envoyer la demande').click();
  await seen(page, 'Demande transmise à ton opérateur');
  const { rows } = await place.backend.db.query('select id from payments where account_id = $1', [
    buyer.id,
  ]);
  // The second press was taken as the same request: one row exists, not two.
  expect(rows).toHaveLength(1);
});

test('bought credits show as soon as they are paid', async () => {
  const buyer = await makePerson(place.backend);
  await place.backend.db.query(`select private.start_plan($1, null, 'PROFILE_PREMIUM')`, [
    buyer.id,
  ]);
  const page = await place.open(buyer, '/checkout/mobile-money?for=profile&packCode=CREDITS_10');
  await seen(page, '10 crédits');
  await payWith(page, '06 612 34 56');
  await seen(page, 'Demande transmise à ton opérateur');
  // Leaves the waiting screen with the payment still pending. The balance shows the 30 credits
  // that came with the plan.
  await button(page, 'Annuler').click();
  await seen(page, '30 crédits restants');
  await answerPrompt(buyer, 'SUCCEEDED');
  // 30 + 10, shown without a reload once the operator has confirmed.
  await seen(page, '40 crédits restants');
});

test('a number that was filled in keeps its country when it is corrected', async () => {
  const buyer = await makePerson(place.backend);
  await place.backend.db.query(`update accounts set phone = '+237671234567' where id = $1`, [
    buyer.id,
  ]);
  // The form opens with the account's stored number, and an operator for its country must be
  // offered before the editing starts.
  const page = await place.device();
  await rememberSession(page, buyer, '/checkout/mobile-money?for=profile&tier=PREMIUM');
  const number = page.getByRole('textbox', { name: 'Numéro Mobile Money' });
  await page.getByRole('radio', { name: 'Sanaga Mobile' }).waitFor();
  await number.press('End');
  await number.press('Backspace');
  await number.press('8');
  // Backspace takes the final 7 and 8 replaces it. The number keeps its national grouping, which
  // shows that the country was not lost on the way.
  await expect.poll(() => number.inputValue()).toBe('6 71 23 45 68');

  // By keyboard alone.
  await page.getByRole('radio', { name: 'Sanaga Mobile' }).press('Space');
  await page.getByRole('radio', { name: 'Sanaga Mobile', checked: true }).waitFor();
});

test('a Page is paid for by those who act as it', async () => {
  const owner = await makePerson(place.backend);
  const shop = await makePage(place.backend, owner, { name: 'Chez Awa', tier: 'PRO' });
  const page = await place.open(owner, `/subscription?pageId=${shop}`);
  // Owning the Page is not enough: until they act as it, its owner is asked to switch.
  await seen(page, 'Bascule sur cette Page');
  await button(page, 'Devenir Chez Awa').click();
  await seen(page, /^Pro$/);
  await seen(page, '4 950 FCFA/mois');
  await expect.poll(() => faultyControls(page)).toEqual([]);

  const stranger = await place.open(await makePerson(place.backend));
  // Both addresses carry the Page's id, so someone outside its team can type them. Neither may
  // show the plan or offer to end it.
  for (const address of [`/subscription?pageId=${shop}`, `/cancel?for=page&pageId=${shop}`]) {
    await stranger.goto(address);
    await seen(stranger, "Tu n'as pas la permission de gérer cette Page.");
  }
});
