import type { Locator, Page } from 'playwright-core';
import { describe, expect, test } from 'vitest';
import { clientOf } from '../backend.ts';
import { joinTeam, makeNewcomer, makePage, makePerson } from '../person.ts';
import { openPlace } from './browser.ts';
import { rememberSession } from './device.ts';
import { settled } from './settled.ts';

const place = openPlace();
const PASSWORD = 'motdepasse1';

async function makeAccount(email: string) {
  const person = await makePerson(place.backend, email);
  const { auth } = clientOf(place.backend, place.backend.serviceKey);
  const { error } = await auth.admin.updateUserById(person.id, { password: PASSWORD });
  if (error) throw error;
  return person;
}

async function signIn(page: Page, email: string) {
  await page
    .getByRole('button', { name: /^(Continuer avec mon e-mail|Continue with my e-?mail)$/i })
    .click();
  await page.locator('input[type=email]').fill(email);
  await page.locator('input[type=password]').fill(PASSWORD);
  await page.getByRole('button', { name: /^(Continuer|Continue)$/ }).click();
}

const feed = (page: Page) =>
  page.getByText("Aucune publication pour l'instant — sois la première.");

describe('addresses', () => {
  test('an unknown one says so and leads home', async () => {
    const page = await place.open(await makePerson(place.backend), '/nulle-part');
    await page.getByRole('heading', { name: 'Page introuvable' }).waitFor();
    await page.getByRole('button', { name: "Retour à l'accueil" }).click();
    await feed(page).waitFor();
  });

  test.each(['fr-FR', 'en-GB'])('an announced screen tells its code in %s', async (locale) => {
    const page = await place.device({ locale });
    await rememberSession(page, await makePerson(place.backend), '/marketplace');
    await page.getByRole('heading', { name: 'Marketplace' }).waitFor();
    await page.getByText('SCREEN-099 — en construction').waitFor();
  });

  test.each([
    ['/cart?from=mail', 'Panier'],
    ['/signin?returnTo=//evil.example', null],
  ])('%s asks to sign in, and leads on from there', async (address, heading) => {
    const page = await place.device();
    const email = `${crypto.randomUUID()}@example.com`;
    await makeAccount(email);
    await page.goto(address);
    await page.getByText('Connecte-toi ou crée ton compte').waitFor();
    await signIn(page, email);
    await (heading ? page.getByRole('heading', { name: heading }) : feed(page)).waitFor();
    await settled(page);
    expect(new URL(page.url()).pathname).toBe(heading ? '/cart' : '/');
  });
});

test('a screen that fails says so, and leaves the others open', async () => {
  const page = await place.open(await makePerson(place.backend));
  await feed(page).waitFor();
  const invitation = {
    page_id: crypto.randomUUID(),
    role: 'ADMIN',
    pages: { name: { not: 'a text' } },
  };
  await page.route('**/rest/v1/page_members?*', (route) => route.fulfill({ json: [invitation] }));
  await page.goto('/page-invites');
  await page.getByRole('heading', { name: "Cet écran n'a pas pu s'afficher" }).waitFor();
  if (process.env.LOOK) await page.screenshot({ path: process.env.LOOK });
  await page.unroute('**/rest/v1/page_members?*');
  await page.getByRole('button', { name: 'Retour', exact: true }).click();
  await feed(page).waitFor();
});

/** Makes a change until the open app has heard of it: its channels open a little after the screen. */
async function untilShown(shown: Locator, change: () => Promise<unknown>) {
  const changeAndLook = async () => {
    await change();
    return shown.isVisible();
  };
  await expect.poll(changeAndLook, { timeout: 20_000, interval: 1000 }).toBe(true);
}

test("the account's language stays on the device", async () => {
  const page = await place.device({ locale: 'en-GB' });
  const person = await makeAccount('awa@example.com');
  await place.backend.db.query(
    `update account_settings set language = 'fr' where account_id = $1`,
    [person.id],
  );
  await page.goto('/signin');
  await page.getByText('Sign in or create your account').waitFor();
  await signIn(page, 'awa@example.com');
  await feed(page).waitFor();
  await page.evaluate(() => {
    for (const key of Object.keys(localStorage))
      if (key.startsWith('sb-')) localStorage.removeItem(key);
  });
  await page.goto('/signin');
  await page.getByText('Connecte-toi ou crée ton compte').waitFor();
});

test('a suspension takes effect while the app is open', async () => {
  const page = await place.device();
  const person = await makePerson(place.backend);
  await rememberSession(page, person, '/cart');
  await page.getByRole('heading', { name: 'Panier' }).waitFor();
  const suspend = `update accounts set status = 'SUSPENDED' where id = $1`;
  await untilShown(page.getByRole('heading', { name: 'Compte suspendu' }), () =>
    place.backend.db.query(suspend, [person.id]),
  );
  await page.goto('/cart');
  await page.getByRole('heading', { name: 'Compte suspendu' }).waitFor();
  // The decision on them stays within reach.
  await page.goto(`/moderation/decision/${crypto.randomUUID()}`);
  await settled(page);
  await page.getByRole('heading', { name: 'Décision de modération' }).waitFor();
  await page.goto('/cart');
  await page.getByRole('button', { name: 'Se déconnecter' }).click();
  await page.waitForURL('**/signin*');
});

test('a newcomer finishes the profile first', async () => {
  const page = await place.open(await makeNewcomer(place.backend), '/cart');
  await page.getByRole('heading', { name: 'Presque prêt' }).waitFor();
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

  await rememberSession(page, person, '/cart');
  await cart.waitFor();
  await settled(page);
  await untilShown(notice, () => setStatus('SUSPENDED'));
  await page.goto('/cart');
  await cart.waitFor();
  await settled(page);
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
  await untilShown(feed(page), () => setStatus('UNVERIFIED'));
});

test('whoever is taken off the team of the Page that they act as is themselves again', async () => {
  const page = await place.device();
  const [owner, editor] = [await makePerson(place.backend), await makePerson(place.backend)];
  const pageId = await makePage(place.backend, owner, { name: 'Maison Nia' });
  const { db } = place.backend;
  await joinTeam(place.backend, pageId, editor, 'EDITOR');
  await rememberSession(page, editor, '/switch-profile');
  await page.getByRole('button', { name: /Maison Nia/ }).click();
  await feed(page).waitFor();
  await db.query('delete from page_members where page_id = $1 and account_id = $2', [
    pageId,
    editor.id,
  ]);
  await page.reload();
  await page.getByText("Tu ne fais plus partie de l'équipe de « Maison Nia »").waitFor();
  await expect
    .poll(() => page.evaluate(() => localStorage.getItem('dedevav:activeIdentity')))
    .toBe('{"type":"PROFILE"}');
});

test('an open order goes from the screen of whoever leaves the team, also where they act as themselves', async () => {
  const [owner, editor] = [await makePerson(place.backend), await place.member()];
  const pageId = await makePage(place.backend, owner, { name: 'Maison Nia' });
  const { db } = place.backend;
  await joinTeam(place.backend, pageId, editor, 'EDITOR');
  const { rows } = await db.query<{ id: string }>(
    `insert into orders (page_id, buyer_account_id, contact_name, contact_phone, total_amount, currency)
     values ($1, $2, 'Cliente Discrète', '+242066123456', 500, 'XAF') returning id`,
    [pageId, owner.id],
  );
  const page = await place.open(editor, `/page/${pageId}/order/${rows[0]!.id}`);
  await page.getByText('+242066123456').waitFor();
  await settled(page);
  await db.query('delete from page_members where page_id = $1 and account_id = $2', [
    pageId,
    editor.id,
  ]);
  await expect.poll(() => page.getByText('+242066123456').count()).toBe(0);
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
