/*
 * Follows an owner who switches between herself and her Pages, in the browser and in the database.
 * Each test makes its Pages in the backend first, then opens the app as their owner; the choice
 * made on the switching screen decides who speaks in the steps after it.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { makePage } from '../person.ts';
import { button, faultyControls, openPlace } from './browser.ts';

const place = openPlace();

/**
 * The name becomes a pattern, so "Personne.*Actif" finds the row only while it also bears the
 * active mark. Special characters in a name would act as pattern syntax.
 */
const row = (page: Page, name: string) => page.getByRole('button', { name: new RegExp(name) });

test('an owner speaks as her shop, and as herself again', async () => {
  const owner = await place.member();
  const shop = await makePage(place.backend, owner, { name: 'Chez Awa' });
  const page = await place.open(owner);

  await button(page, 'Page').click();
  await row(page, 'Personne.*Actif').waitFor();
  await expect.poll(() => faultyControls(page)).toEqual([]);
  await row(page, 'Chez Awa').click();
  await button(page, 'Publier').click();
  await page
    .getByRole('textbox', { name: 'Contenu de la publication' })
    .fill('On ouvre à neuf heures');
  // Several buttons can match "Publier", and a click on more than one match fails; last() settles
  // which.
  await button(page, 'Publier').last().click();
  await button(page, 'Accueil').waitFor();
  await page.getByText('On ouvre à neuf heures').waitFor();
  const { rows } = await place.backend.db.query(
    `select author_page_id, author_account_id from posts where body = 'On ouvre à neuf heures'`,
  );
  // The post belongs to the Page instead of the person: one author column is filled, the other
  // null.
  expect(rows).toEqual([{ author_page_id: shop, author_account_id: null }]);

  await button(page, 'Page').click();
  await row(page, 'Chez Awa.*Actif').waitFor();
  await expect.poll(() => button(page, 'Créer une Page').isDisabled()).toBe(true);
  await row(page, 'Personne').click();
  await button(page, 'Profil').click();
  // The shop's post is not hers.
  await page.getByText("Aucune publication pour l'instant.").waitFor();
  await expect.poll(() => faultyControls(page)).toEqual([]);
});

test('a Page beyond the plan cannot be chosen, and a suspended one lets go', async () => {
  const owner = await place.member();
  const { db } = place.backend;
  const suspended = await makePage(place.backend, owner, { name: 'Institut Perle' });
  // Coin Beauté is made last, as the third Page, and is the one beyond the two that the message
  // names.
  for (const name of ['Chez Awa', 'Coin Beauté']) await makePage(place.backend, owner, { name });
  await db.query(`update pages set verification_status = 'SUSPENDED' where id = $1`, [suspended]);
  const page = await place.open(owner, '/switch-profile');

  await row(page, 'Coin Beauté.*Masquée').click();
  await page.getByText('Tu gères déjà 2 Pages').waitFor();
  await button(page, 'Fermer').last().click();
  await row(page, 'Personne.*Actif').waitFor();

  // Unlike the hidden one, a suspended Page does open, on a screen that offers the way back to the
  // choice.
  await row(page, 'Institut Perle.*Suspendue').click();
  await page.getByRole('heading', { name: 'Page suspendue' }).waitFor();
  await button(page, 'Changer de Page ou de profil').click();
  await row(page, 'Personne').click();
  await button(page, 'Déconnexion').waitFor();
});
