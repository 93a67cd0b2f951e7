import { describe, expect, test } from 'vitest';
import { makeNewcomer, makePage, makePerson } from '../person.ts';
import { openPlace } from './browser.ts';
import { rememberSession } from './device.ts';

const place = openPlace();

describe('addresses', () => {
  test('an unknown one says so and leads home', async () => {
    const page = await place.device();
    await rememberSession(page, await makePerson(place.backend), '/nulle-part');
    await page.getByRole('heading', { name: 'Page introuvable' }).waitFor();
    await page.getByRole('button', { name: "Retour à l'accueil" }).click();
    await page.getByRole('heading', { name: 'Accueil' }).waitFor();
  });

  test.each(['fr-FR', 'en-GB'])('an announced screen tells its code in %s', async (locale) => {
    const page = await place.device({ locale });
    await rememberSession(page, await makePerson(place.backend), '/marketplace');
    await page.getByRole('heading', { name: 'Marketplace' }).waitFor();
    await page.getByText('SCREEN-099 — en construction').waitFor();
  });

  test('a closed one asks to sign in and is remembered', async () => {
    const page = await place.device();
    await page.goto('/cart?from=mail');
    await page.waitForURL('**/signin?returnTo=%2Fcart%3Ffrom%3Dmail');
  });
});

test('a suspension takes effect while the app is open', async () => {
  const page = await place.device();
  const person = await makePerson(place.backend);
  await rememberSession(page, person, '/cart');
  await page.getByRole('heading', { name: 'Panier' }).waitFor();
  await place.backend.db.query(`update accounts set status = 'SUSPENDED' where id = $1`, [
    person.id,
  ]);
  await page.getByRole('heading', { name: 'Compte suspendu' }).waitFor();
  await page.goto('/cart');
  await page.getByRole('heading', { name: 'Compte suspendu' }).waitFor();
});

test('a newcomer finishes the profile first', async () => {
  const page = await place.device();
  await rememberSession(page, await makeNewcomer(place.backend), '/cart');
  await page.getByRole('heading', { name: 'Ton profil' }).waitFor();
});

test('a suspended Page is told of once, and blocks whoever acts as it', async () => {
  const page = await place.device();
  const person = await makePerson(place.backend);
  const pageId = await makePage(place.backend, person, { name: 'Maison Nia' });
  const setStatus = (status: string) =>
    place.backend.db.query('update pages set verification_status = $2 where id = $1', [
      pageId,
      status,
    ]);
  const notice = page.getByRole('heading', { name: 'Page suspendue' });
  const cart = page.getByRole('heading', { name: 'Panier' });

  const memberships = page.waitForResponse(/get_pages_quota_status/);
  await rememberSession(page, person, '/cart');
  await cart.waitFor();
  await memberships;
  await setStatus('SUSPENDED');
  await notice.waitFor();
  await page.goto('/cart');
  await cart.waitFor();
  await page.waitForLoadState('networkidle');
  expect(await notice.count()).toBe(0);

  const identity = { type: 'PAGE', pageId, pageName: 'Maison Nia', pageAvatarUrl: null };
  await page.evaluate(
    (text) => localStorage.setItem('dedevav:activeIdentity', text),
    JSON.stringify(identity),
  );
  for (const address of ['/cart', '/notifications']) {
    await page.goto(address);
    await notice.waitFor();
  }
  await setStatus('UNVERIFIED');
  await page.getByRole('heading', { name: 'Accueil' }).waitFor();
});

test('an old version has to be updated, a newer one is only announced', async () => {
  const setPolicy = (min: string, latest: string) =>
    place.backend.db.query(
      `update app_version_policies set min_version = $1, latest_version = $2 where platform = 'web'`,
      [min, latest],
    );
  const page = await place.device();
  await setPolicy('9.0.0', '9.0.0');
  await page.goto('/signin');
  await page.getByRole('heading', { name: 'Mise à jour nécessaire' }).waitFor();
  expect(await page.getByRole('heading').count()).toBe(1);

  await setPolicy('1.0.0', '9.0.0');
  await page.reload();
  const banner = page.getByText('Une nouvelle version est disponible.');
  await banner.waitFor();
  await page.getByRole('button', { name: 'Plus tard' }).click();
  await banner.waitFor({ state: 'detached' });
  await page.reload();
  await banner.waitFor();
  await setPolicy('1.0.0', '1.0.0');
});
