/*
 * Changes billing settings as staff and then looks at what they do elsewhere: in a shop's product
 * list, on a member's scan screen or in the stored row. The tests share one backend and do not put
 * settings back, so each of them works on a setting that the others leave alone. A new test has to
 * keep to that, or set its own starting value.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { makePage, makeStaff } from '../person.ts';
import { button, faultyControls, openPlace, press } from './browser.ts';

/**
 * Leaves this one scan without a price and switched off, which is the state that the pricing test
 * starts from.
 */
const place = openPlace(async ({ db }) => {
  await db.query(
    `update scanner_pay_per_use_prices set price_amount = null, active = false
     where action = 'SKIN_ANALYSIS' and quality = 'GO'`,
  );
});

/**
 * `place.backend` is read at each call and not when the file is loaded. Statements that return
 * nothing give an empty list.
 */
const query = async (sql: string, params: unknown[] = []) =>
  (await place.backend.db.query<Record<string, unknown>>(sql, params)).rows;
const see = (page: Page, text: string) => page.getByText(text, { exact: true }).first().waitFor();
const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true });

test('a limit that staff lower refuses the next product of a shop', async () => {
  const owner = await place.member('Awa');
  const shop = await makePage(place.backend, owner, { name: 'Chez Awa' });
  // One product is enough: once the limit is lowered to 1, the shop has reached it exactly and the
  // next product is the first one refused.
  await query(`insert into products (page_id, name) values ($1, 'Savon')`, [shop]);

  const page = await place.open(await makeStaff(place.backend), '/billing/tier-limits');
  await page.getByRole('tab', { name: 'Catalogue' }).click();
  // The first of two cards is about products.
  const free = field(page, 'Limite pour la formule Gratuite').first();
  const save = button(page, 'Enregistrer').first();
  // Too high for the free plan, as it passes the Pro limit. The two plans are checked against each
  // other before anything can be saved.
  await free.fill('300');
  await see(page, 'La formule Pro ne peut pas avoir moins que la formule Gratuite.');
  expect(await save.isDisabled()).toBe(true);
  await free.fill('1');
  await page.getByText(/^Baisser cette limite ne masque et ne supprime aucun produit/).waitFor();
  await expect.poll(() => faultyControls(page)).toEqual([]);
  await save.click();
  await see(page, "Limites enregistrées : elles s'appliquent déjà sur le serveur.");

  // The owner's screen is opened after the save, so it shows the limit that the server now
  // applies. The existing product is not touched; only the button for adding another is blocked.
  const theirs = await place.open(owner, `/page/${shop}/manage/products`);
  await see(theirs, 'Limite de produits atteinte');
  expect(await button(theirs, 'Ajouter un produit').isDisabled()).toBe(true);
});

test('a scan that staff price is offered at that price, until they switch it off', async () => {
  const page = await place.open(await makeStaff(place.backend), '/billing/pricing');
  const scan = 'Analyse de peau · Go (économique)';
  const price = field(page, `Prix (FCFA) · ${scan}`);
  const offered = page.getByRole('switch', { name: `${scan} proposé à l’unité` });
  // The row's own, which follows its price.
  const save = price.locator('xpath=following::*[@aria-label="Enregistrer"][1]');
  // The scan was inactive, so typing a price is what turns its switch on. That holds even for 3,
  // which is under the minimum of 250 and gets the message below.
  await price.fill('3');
  expect(await offered.getAttribute('aria-checked')).toBe('true');
  await see(
    page,
    'Prix trop bas : minimum 250 FCFA, pour couvrir les frais de l’opérateur Mobile Money.',
  );
  await price.fill('300');
  await save.click();
  const saved = page.getByText("Enregistré : la valeur s'applique déjà sur le serveur.");
  await saved.waitFor();
  const level = page.getByRole('radiogroup', { name: 'Niveau de la formule PREMIUM' });
  // Pressing the level that is already chosen keeps the setting as it is, yet it is confirmed like
  // a change. Its notice joins that of the price, which makes two.
  await level.getByRole('radio', { checked: true }).click();
  await expect.poll(() => saved.count()).toBe(2);

  const person = await place.member();
  const theirs = await place.open(person, '/skin-analysis/capture');
  await button(theirs, 'Payer ce scan · 300 FCFA').waitFor();
  // The switch alone changes nothing for members; the row has to be saved again.
  await offered.click();
  await save.click();
  // A notice from the earlier save may still be on the page, so its text would prove nothing about
  // this one. The row itself is polled instead; the empty select list returns rows without
  // columns, and their number is all that counts.
  await expect
    .poll(() =>
      query(
        `select from scanner_pay_per_use_prices where action = 'SKIN_ANALYSIS' and quality = 'GO' and active`,
      ),
    )
    .toHaveLength(0);
  // This screen was loaded while the scan was on sale. The subscriptions button is awaited first,
  // so that the missing price is not read from a screen still loading.
  await theirs.reload();
  await button(theirs, 'Voir les abonnements').waitFor();
  expect(await button(theirs, 'Payer ce scan · 300 FCFA').count()).toBe(0);
});

test('whoever types over a value that a colleague changed is shown that first', async () => {
  const page = await place.open(await makeStaff(place.backend), '/billing/data-retention');
  const days = field(page, "Durée : Effacement de l'identité des visiteurs");
  await days.fill('060');
  // Must come after the field was filled: by then the page has loaded the older value, and only so
  // does its save meet a change it has not seen.
  await query(
    `update platform_settings set value = 80 where key = 'RT_INSIGHTS_IDENTITY_RETENTION_DAYS'`,
  );
  await press(page, 'Enregistrer');
  await see(page, "Changé entre-temps par quelqu'un d'autre : 80 jours");
  // The conflict shows the colleague's 80 but keeps one's own entry, tidied from "060" to "60".
  expect(await days.inputValue()).toBe('60');
  // Saving a second time, with the 80 in view, is the consent to replace it.
  await press(page, 'Enregistrer');
  await see(
    page,
    'Durées enregistrées : la purge quotidienne les applique dès son prochain passage.',
  );
  // Stored without its zero, it is still one's own change.
  expect(await page.getByText(/^Changé entre-temps/).count()).toBe(0);
  expect(
    await query(
      `select value from platform_settings where key = 'RT_INSIGHTS_IDENTITY_RETENTION_DAYS'`,
    ),
  ).toEqual([{ value: 60 }]);
});
