import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { makeNewcomer, makePage, makePerson } from '../person.ts';
import { openPlace } from './browser.ts';
import { settled } from './settled.ts';

const place = openPlace();

const fill = (page: Page, label: string, text: string) =>
  page.getByLabel(label, { exact: true }).fill(text);

async function leaveAndReturn(page: Page) {
  for (const state of ['hidden', 'visible']) {
    await page.evaluate((visibility) => {
      Object.defineProperty(document, 'visibilityState', { value: visibility, configurable: true });
      document.dispatchEvent(new Event('visibilitychange', { bubbles: true }));
      window.dispatchEvent(new Event(visibility === 'hidden' ? 'blur' : 'focus'));
    }, state);
  }
  await settled(page);
}

test('a newcomer chooses how to appear, follows a Page by its code, and reads the feed', async () => {
  const { db } = place.backend;
  const owner = await makePerson(place.backend);
  const pageId = await makePage(place.backend, owner, { name: 'Maison Nia' });
  await db.query(
    `insert into page_follow_codes (page_id, code, status) values ($1, 'NIA123', 'ACTIVE')`,
    [pageId],
  );
  await db.query(`update profiles set handle = 'awa.kone' where account_id = $1`, [owner.id]);
  const newcomer = await makeNewcomer(place.backend);
  const page = await place.open(newcomer);
  const submit = page.getByRole('button', { name: 'Créer mon profil' });

  await fill(page, "Nom d'affichage", 'Awa Koné');
  await leaveAndReturn(page);
  await expect.poll(() => page.getByLabel("Nom d'affichage").inputValue()).toBe('Awa Koné');
  await expect.poll(() => submit.isDisabled()).toBe(true);
  await page.getByRole('button', { name: 'Pays' }).click();
  await page.getByRole('button', { name: "Côte d'Ivoire" }).click();

  await fill(page, 'Identifiant public', '123456');
  await submit.click();
  const needsLetter = page.getByText('l’identifiant doit contenir au moins une lettre');
  await expect.poll(() => needsLetter.count()).toBe(2);

  await fill(page, 'Identifiant public', 'Awa.Kone');
  await page.getByLabel('Identifiant public').blur();
  await page.getByText('Cet identifiant est déjà pris').waitFor();
  await expect.poll(() => submit.isDisabled()).toBe(true);
  await fill(page, 'Identifiant public', 'awa.kone2');

  await submit.click();
  await page.getByText('Choisis ton genre pour continuer').waitFor();
  await page.getByRole('radio', { name: 'Féminin' }).click();
  await submit.click();
  await page.getByText('Numéro de téléphone invalide').waitFor();
  await fill(page, 'Ton numéro de téléphone', '061234567');

  await fill(page, 'Code Follow', 'nia12');
  await page.getByRole('button', { name: 'Vérifier' }).click();
  await page.getByText("Ce code n'existe pas").waitFor();
  await fill(page, 'Code Follow', 'nia123');
  await page.getByRole('button', { name: 'Vérifier' }).click();
  await page.getByText('Tu vas suivre Maison Nia').waitFor();

  await submit.click();
  await page.getByText("Aucune publication pour l'instant").waitFor();
  const { rows } = await db.query(
    `select handle, country, gender, declared_phone,
       exists (select from follows where follower_account_id = accounts.id and target_page_id = $2) as follows
     from profiles join accounts on id = account_id where id = $1`,
    [newcomer.id, pageId],
  );
  expect(rows).toEqual([
    {
      handle: 'awa.kone2',
      country: "Côte d'Ivoire",
      gender: 'FEMALE',
      declared_phone: '+242061234567',
      follows: true,
    },
  ]);
});
