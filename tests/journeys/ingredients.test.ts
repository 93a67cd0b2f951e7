/*
 * Plays a shop owner and a moderator side by side, in browser pages that stay open together. The
 * owner types an unknown ingredient into two products, the moderator turns it into a catalogue
 * entry, and the owner's pages must then show its risk. The entry is finally renamed in the
 * catalogue.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { makePage, makeStaff } from '../person.ts';
import { button, faultyControls, openPlace, pick, press } from './browser.ts';

const place = openPlace();

const shown = (page: Page, text: string | RegExp) => page.getByText(text).first().waitFor();
const field = (page: Page, label: string) => page.getByRole('textbox', { name: label });

test('a name that a shop typed becomes an ingredient, whose risk shows in all its products', async () => {
  const staff = await place.open(
    await makeStaff(place.backend, 'MODERATOR'),
    '/beauty/ingredients',
  );
  await shown(staff, 'Aucun ingrédient en attente de vérification.');

  const owner = await place.member();
  const shop = await makePage(place.backend, owner);
  const { rows: products } = await place.backend.db.query<{ id: string }>(
    `insert into products (page_id, name, categories)
     select $1, name, '{SAVON}' from unnest('{Savon,Lait}'::text[]) name returning id`,
    [shop],
  );
  const sellers: Page[] = [];
  for (const { id } of products) {
    const seller = await place.open(owner, `/produit/${id}/composition`, shop);
    // "%30" is also the percent-encoded form of "0": decoded by mistake, the name would read
    // "Calomel 100ml". It must appear just as typed.
    await seller.getByRole('searchbox').fill('Calomel 10%30ml');
    await press(seller, 'Ajouter « Calomel 10%30ml » manuellement');
    await press(seller, 'Enregistrer');
    await shown(seller, 'En attente de vérification');
    sellers.push(seller);
  }

  // The same name in two products makes one item to resolve, not two.
  await shown(staff, '2 produits concernés');
  await press(staff, 'Résoudre cet ingrédient');
  await shown(staff, 'Aucun ingrédient correspondant dans le catalogue.');
  await press(staff, "Ce n'est pas dans le catalogue — créer une fiche ingrédient");
  await field(staff, 'Nom INCI').fill('Calomel');
  await field(staff, 'Description').fill('Un sel de mercure.');
  await pick(staff, 'RED — dangereux');
  await expect.poll(() => faultyControls(staff)).toEqual([]);
  await press(staff, 'Ajouter au catalogue et résoudre');
  // The first attempt lacks a reason and is refused. Only the reason is filled in afterwards, so
  // the form has to keep its other fields.
  await shown(staff, /^Une raison est requise/);
  await field(staff, 'Raison (réglementation, seuil…)').fill('Interdit.');
  await press(staff, 'Ajouter au catalogue et résoudre');
  await shown(staff, 'Ingrédient ajouté au catalogue, 2 entrées résolues.');
  // These pages were left open and are not reloaded, so the risk has to reach them by itself.
  for (const seller of sellers) {
    await button(seller, 'Calomel — Risque élevé — Pourquoi ce niveau').waitFor();
  }

  // The list is back by itself.
  await shown(staff, 'Aucun ingrédient en attente de vérification.');
  await staff.getByRole('tab', { name: 'Catalogue' }).click();
  await shown(staff, 'RED — dangereux');
  await staff.getByRole('button', { name: /Calomel/ }).click();
  await button(staff, 'Modifier').first().click();
  expect(await field(staff, 'Description').inputValue()).toBe('Un sel de mercure.');
  // A single letter is refused although the field is not empty; the same form then accepts a full
  // name.
  await field(staff, 'Nom INCI').fill('C');
  await press(staff, 'Enregistrer');
  await shown(staff, 'ERR-BEAUTY-051: nom INCI requis');
  await field(staff, 'Nom INCI').fill('Mercurous Chloride');
  await press(staff, 'Enregistrer');
  await staff.getByRole('heading', { name: 'Mercurous Chloride' }).waitFor();
  await press(staff, 'Retour à la file');
  await staff.getByRole('button', { name: /Mercurous Chloride/ }).waitFor();
});
