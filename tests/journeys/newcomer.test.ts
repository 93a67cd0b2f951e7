/*
 * Follows one newcomer through sign-up, e-mail code, profile, introduction, sign-out and a new
 * sign-in. The steps build on each other: the code comes from the mail sent on sign-up, and the
 * last sign-in uses the account made here. The empty feed marks each arrival, so the database must
 * hold no post that this member would see.
 */
import { expect, test } from 'vitest';
import { fill, PASSWORD, signInHere } from './accounts.ts';
import { openPlace, press } from './browser.ts';
import { settled } from './settled.ts';

const place = openPlace();

test('a stranger gets from the start page into the feed, and back in later', async () => {
  const page = await place.device();
  // A locator searches anew on each wait, so this one still works after the reload and the second
  // sign-in.
  const emptyFeed = page.getByText("Aucune publication pour l'instant — sois la première.");
  await page.goto('/');
  await press(page, 'Commencer →');
  await press(page, 'Continuer avec mon e-mail');
  await press(page, 'Nouveau ? Créer mon compte');
  await fill(page, 'Adresse e-mail', ' Mariam@Example.com ');
  await fill(page, 'Mot de passe', PASSWORD);
  await fill(page, 'Numéro de téléphone', '061234567');
  // Reading the policy first costs nothing that was typed.
  await page.getByRole('link', { name: 'politique de confidentialité' }).press('Enter');
  await page.waitForURL('**/privacy-policy');
  await page.goBack();
  await press(page, 'Créer mon compte');
  await page.getByRole('heading', { name: 'Code reçu par e-mail' }).waitFor();
  await fill(page, 'Code de vérification', place.backend.outbox.last('mariam@example.com')!.code!);
  await press(page, 'Vérifier');

  await page.getByRole('heading', { name: 'Presque prêt' }).waitFor();
  // The phone number is known by now.
  expect(await page.getByLabel('Ton numéro de téléphone').count()).toBe(0);
  await fill(page, "Nom d'affichage", 'Mariam Touré');
  await fill(page, 'Identifiant public', 'mariam.t');
  await page.getByRole('radio', { name: 'Féminin' }).click();
  await press(page, 'Pays');
  await press(page, 'Cameroun');
  await press(page, 'Créer mon profil');

  await emptyFeed.waitFor();
  await page.getByText('1 / 2').waitFor();
  await press(page, 'Suivant');
  await press(page, "C'est parti");
  await settled(page);
  await page.reload();
  await emptyFeed.waitFor();
  await settled(page);
  // The introduction must not return after a reload. This is read once the feed is there and
  // settled, because `count()` would also give 0 on a page still loading.
  expect(await page.getByText('1 / 2').count()).toBe(0);

  await press(page, 'Profil');
  await page.getByText('Profil - @mariam.t').waitFor();
  await press(page, 'Déconnexion');
  await page.waitForURL('**/signin*');
  await signInHere(page, 'mariam@example.com');
  await emptyFeed.waitFor();
});
