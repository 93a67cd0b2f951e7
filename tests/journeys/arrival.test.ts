/*
 * Follows one person who is signed out while on the cart and signs in again with a password. The
 * session is first planted in the browser, then removed as another tab would do it. From there the
 * test records the paths the page passes through, and finally checks that the address, query
 * included, is the one left behind.
 */
import { expect, test } from 'vitest';
import { clientOf } from '../backend.ts';
import { makePerson } from '../person.ts';
import { openPlace } from './browser.ts';
import { rememberSession } from './device.ts';
import { settled } from './settled.ts';

const place = openPlace();
const PASSWORD = 'motdepasse1';

test('whoever is signed out on the way comes back to the same place, and sees no other', async () => {
  const page = await place.device();
  const email = 'awa@example.com';
  const person = await makePerson(place.backend, email);
  const { auth } = clientOf(place.backend, place.backend.serviceKey);
  await auth.admin.updateUserById(person.id, { password: PASSWORD });
  await rememberSession(page, person, '/cart?from=mail');
  const cart = page.getByRole('heading', { name: 'Panier' });
  await cart.waitFor();

  // Another tab signs out.
  await page.evaluate(() => {
    const key = Object.keys(localStorage).find((name) => /^sb-.*-auth-token$/.test(name))!;
    localStorage.removeItem(key);
    // The broadcast is what tells the open page: removing the key raises no storage event in the
    // document that did it.
    new BroadcastChannel(key).postMessage({ event: 'SIGNED_OUT', session: null });
  });
  await page.getByText('Connecte-toi ou crée ton compte').waitFor();

  const passed: string[] = [];
  // Listening starts after the sign-out, so the list covers the way back alone.
  page.on('framenavigated', (frame) => passed.push(new URL(frame.url()).pathname));
  await page.getByRole('button', { name: 'Continuer avec mon e-mail' }).click();
  await page.locator('input[type=email]').fill(email);
  await page.locator('input[type=password]').fill(PASSWORD);
  await page.getByRole('button', { name: 'Continuer', exact: true }).click();
  await cart.waitFor();
  // Lets late redirects happen before the address is read.
  await settled(page);
  const { pathname, search } = new URL(page.url());
  expect(pathname + search).toBe('/cart?from=mail');
  expect(passed).not.toContain('/');
});
