/*
 * Checks the public page as a visitor without a session meets it: its links, questions, language
 * and moving names, and the way into the sign-in screen. That screen's code is a separate file,
 * loaded when it is asked for. The later tests intercept that file to imitate a lost connection, a
 * release that removed it, and wrong content, and each expects its own outcome.
 */
import { expect, test } from 'vitest';
import { openPlace, WIDE } from './browser.ts';
import { settled } from './settled.ts';

const place = openPlace();

test('a visitor finds their way around the page and into the app', async () => {
  const page = await place.device({ viewport: { ...WIDE, width: 1200 } });
  await page.goto('/');
  const header = page.getByRole('banner');

  await header.getByRole('link', { name: 'Tarifs' }).click();
  const label = page.getByRole('main').getByText('Tarifs', { exact: true });
  // Space between the header's lower edge and the section's label, given a header fixed at the
  // top. Above 0 the label is not hidden beneath it; below 80 the jump has really arrived.
  const distance = async () =>
    (await label.boundingBox())!.y - (await header.boundingBox())!.height;
  await expect.poll(distance).toBeLessThan(80);
  await expect.poll(distance).toBeGreaterThan(0);

  const free = page.getByRole('button', { name: 'Est-ce que c’est vraiment gratuit' });
  const google = page.getByRole('button', { name: 'Pourquoi me connecter avec Google' });
  await free.click();
  await page.getByText('Créer ton compte et parcourir les produits').waitFor();
  await google.click();
  // The escape is a non-breaking hyphen; an ordinary one would not match.
  await page.getByText('Tu peux aussi te connecter avec ton e\u2011mail').waitFor();
  // Opening one answer closes the other, both in its aria state and in the DOM.
  await expect.poll(() => free.getAttribute('aria-expanded')).toBe('false');
  await expect
    .poll(() => page.getByText('Créer ton compte et parcourir les produits').count())
    .toBe(0);

  await page.getByRole('radio', { name: 'English' }).click();
  await page.getByRole('heading', { name: 'A dangerous product never warns you' }).waitFor();
  await expect.poll(() => page.getByText(/gratuit|Créer|ta peau/).count()).toBe(0);
  // The chosen language must outlast a reload.
  await page.reload();
  await page.getByRole('heading', { name: 'A dangerous product never warns you' }).waitFor();

  // The window shrinks from 1200 to 859 pixels, at which the header's links leave the DOM.
  await page.setViewportSize({ width: 859, height: 800 });
  await header.getByRole('link').first().waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Get started →' }).click();
  await page.waitForURL('**/signin');
  await page.getByRole('button', { name: 'Continue with Google' }).waitFor();
  await settled(page);
  await page.goBack();
  await page.getByRole('heading', { name: 'A dangerous product never warns you' }).waitFor();
});

test('the names pass by, are read out once, and rest for those who want that', async () => {
  const moving = await place.device({ reducedMotion: 'no-preference' });
  await moving.goto('/');
  const name = moving.getByText('Sahélia', { exact: true });
  await name.first().waitFor();
  await expect.poll(() => name.count()).toBeGreaterThan(1);
  const places: number[] = [];
  await expect
    .poll(async () => {
      // Positions are collected turn by turn and the latest is compared with the first: from 300
      // to 285 gives 15, which is movement to the left.
      places.push((await name.first().boundingBox())!.x);
      return places[0]! - places.at(-1)!;
    })
    .toBeGreaterThan(10);
  const heard = await moving.getByRole('main').ariaSnapshot();
  // Several copies are on screen for the movement, but the accessibility tree may hold the name
  // only once.
  expect(heard.match(/Sahélia/g)).toHaveLength(1);

  const still = await place.device({ reducedMotion: 'reduce' });
  await still.goto('/');
  await still.getByText('Sahélia', { exact: true }).first().waitFor();
  await expect.poll(() => still.getByText('Sahélia', { exact: true }).count()).toBe(1);
});

test('a screen whose code does not arrive can be asked for again', async () => {
  const page = await place.device();
  await page.goto('/');
  const code = '**/signin-*.js';
  await page.route(code, (route) => route.abort());
  await page.getByRole('button', { name: 'Commencer →' }).click();
  const retry = page.getByRole('button', { name: 'Réessayer' });
  await retry.waitFor();
  await page.unroute(code);
  // The route is lifted first, so this click alone has to fetch the code again.
  await retry.click();
  await page.getByRole('button', { name: 'Continuer avec Google' }).waitFor();
});

test('who has the page open while a release takes away its code gets the new one', async () => {
  const page = await place.device();
  await page.goto('/');
  const code = '**/signin-*.js';
  // A 404 is an answer, unlike the aborted request in the test before, so the page can tell a
  // missing file from a missing network.
  await page.route(code, (route) => route.fulfill({ status: 404 }));
  await page.getByRole('button', { name: 'Commencer →' }).click();
  await page.getByText('Une nouvelle version est disponible.').waitFor();
  await page.unroute(code);
  // Listening begins before the click, or a quick reload could go unnoticed.
  const reloaded = page.waitForEvent('load');
  await page.getByRole('button', { name: 'Réessayer' }).click();
  await reloaded;
  await page.getByRole('button', { name: 'Continuer avec Google' }).waitFor();
});

test.each([
  // As hosts answer who know no file of that name.
  ['the page in its place', '<!DOCTYPE html>', 'text/html', 'Une nouvelle version est disponible.'],
  ['code that this browser cannot run', 'let a = ;', 'text/javascript', 'Une erreur est survenue.'],
])('a screen says what is true of its code: %s', async (_, body, contentType, text) => {
  const page = await place.device();
  await page.goto('/');
  // The status is 200 by default, so only the type and the body show that something is wrong.
  await page.route('**/signin-*.js', (route) => route.fulfill({ body, contentType }));
  await page.getByRole('button', { name: 'Commencer →' }).click();
  await page.getByText(text).waitFor();
});
