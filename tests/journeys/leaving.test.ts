/*
 * Leaves an account in three ways and looks for anything of it that remains: in the browser's
 * storage, on a page brought back by the browser, and on the screens and in the outbox of the next
 * person in the same page. The tests share one place and talk to its backend directly for what the
 * page can't do itself. The absence checks come after a step that shows the thing was there first,
 * since a page that had kept or shown nothing would pass them too.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { clientOf } from '../backend.ts';
import { befriend, joinTeam, makePage, makePerson, publishPost } from '../person.ts';
import { PASSWORD, signInHere } from './accounts.ts';
import { button, openPlace, press } from './browser.ts';
import { settled } from './settled.ts';

const place = openPlace();

test.each(['with', 'without'])(
  'nothing of a person stays on the device %s a network',
  async (network) => {
    const email = `${network}@example.com`;
    const ana = await makePerson(place.backend, email);
    await ana.client.from('posts').insert({
      author_account_id: ana.id,
      type: 'TEXT',
      body: 'Mon secret de beauté',
      visibility: 'FRIENDS',
    });
    const page = await place.open(ana);
    await page.getByText('Mon secret de beauté').waitFor();
    // Turns storage into one string, so that a plain search covers keys and values alike.
    // Databases and caches add their names, not their contents.
    const kept = () =>
      page.evaluate(async () =>
        JSON.stringify([
          { ...localStorage },
          { ...sessionStorage },
          document.cookie,
          await indexedDB.databases(),
          await caches.keys(),
        ]),
      );
    await expect.poll(kept).toContain('Mon secret');

    await place.backend.db.query(
      `update accounts set status = 'DEVICE_REVERIFICATION_REQUIRED' where id = $1`,
      [ana.id],
    );
    const leave = page.getByRole('button', { name: 'Se déconnecter' });
    await leave.waitFor();
    // Cut after the button has come: the new status has to reach the page while it is still
    // online.
    await page.context().setOffline(network === 'without');
    await leave.click();
    await leave.waitFor({ state: 'detached' });
    // Long enough for something late to be kept after all.
    await page.waitForTimeout(1000);
    for (const trace of [ana.id, email, 'Mon secret']) {
      await expect.poll(kept).not.toContain(trace);
    }
  },
);

test('a page that the browser wakes shows nothing of who has left since', async () => {
  const ana = await makePerson(place.backend);
  const post = await publishPost(ana, 'Mon secret de beauté');
  const page = await place.open(ana, `/post/${post}`);
  const secret = page.getByText('Mon secret de beauté');
  await secret.waitFor();
  // What browsers tell a page that they kept: automation can't make them keep one.
  const wake = () =>
    page.evaluate(() => {
      // Listeners run during `dispatchEvent`, so the style read next is what the page set at once,
      // without waiting for a session check.
      dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));
      return document.documentElement.style.visibility;
    });
  expect(await wake()).toBe('hidden');
  await expect.poll(() => secret.isVisible()).toBe(true);
  // Takes the session away behind the page's back: a document gets no storage event for its own
  // changes. `Object.keys` is a copy, so removing while looping skips nothing.
  await page.evaluate(() => {
    for (const key of Object.keys(localStorage))
      if (key.startsWith('sb-')) localStorage.removeItem(key);
  });
  expect(await wake()).toBe('hidden');
  await page.waitForURL('**/signin*');
  expect(await secret.isVisible()).toBe(false);
});

/** Collects which of these texts appear, if only for a moment. It is lost when the page is loaded anew. */
const watchFor = (page: Page, texts: string[]) =>
  page.evaluateHandle((texts) => {
    const seen = new Set<string>();
    // Called after a batch of changes, so a text that comes and goes between two polls is caught.
    // The HTML is searched rather than the visible text, which finds labels such as that of a
    // photo too.
    new MutationObserver(() => {
      const shown = document.body.innerHTML;
      for (const text of texts) if (shown.includes(text)) seen.add(text);
    }).observe(document.body, { subtree: true, childList: true, characterData: true });
    return seen;
  }, texts);

test('who signs in next, in the same page, neither sees nor sends anything of who has left', async () => {
  const [ana, bob] = [await place.member('Ana'), await place.member('Bob')];
  const email = 'bob@example.com';
  await clientOf(place.backend, place.backend.serviceKey).auth.admin.updateUserById(bob.id, {
    email,
    email_confirm: true,
    password: PASSWORD,
  });
  // Both write in the shop's name: what Ana leaves unsent there, Bob could send.
  const shop = await makePage(place.backend, ana, { name: 'Chez Awa' });
  await joinTeam(place.backend, shop, bob, 'EDITOR');
  const cleo = await place.member('Cléo');
  await befriend(place.backend, ana, cleo);
  // Cléo is a friend of Ana's and not of Bob's, so this post tells whose view of her is on screen.
  await publishPost(cleo, 'Entre amies', { photos: 1, visibility: 'FRIENDS' });
  const { data: talk } = await cleo.client.rpc('start_page_conversation', { p_page_id: shop });
  await cleo.client
    .from('messages')
    .insert({ conversation_id: talk, sender_account_id: cleo.id, body: 'Je passe demain' });

  const page = await place.open(ana, `/${talk}`);
  const write = async (text: string) => {
    await page.getByRole('textbox', { name: 'Nouveau message' }).fill(text);
    await press(page, 'Envoyer');
  };
  await press(page, 'Cléo');
  await page.getByLabel('Entre amies').waitFor();
  await button(page, 'Retour').last().click();
  const sending = '**/rest/v1/messages*';
  await page.route(sending, (route) => route.abort());
  await write('Je demande à Bob');
  await button(page, 'Réessayer').waitFor({ timeout: 60_000 });
  await button(page, 'Retour').last().click();
  await page.getByRole('heading', { name: 'Discussions' }).waitFor();
  await button(page, 'Retour').last().click();
  await press(page, 'Profil');
  await press(page, 'Déconnexion');
  await button(page, 'Continuer avec mon e-mail').waitFor();
  // Ana's last screens must be gone before the watching starts, or they would count as shown to
  // Bob.
  await settled(page);

  // Only the last one is for Bob, too.
  const seen = await watchFor(page, ['Entre amies', 'Je demande à Bob', 'Je passe demain']);
  await signInHere(page, email);
  await press(page, 'Page');
  await page.getByRole('button', { name: /Chez Awa/ }).click();
  await button(page, 'Discussions').last().click();
  await page.getByRole('button', { name: /Je passe demain/ }).click();
  await press(page, 'Cléo');
  await settled(page);
  await button(page, 'Retour').last().click();
  // Sending is freed with the conversation open to Bob, which gives a message left by Ana the
  // chance to go out with his.
  await page.unroute(sending);
  await write('Oui, dès 9 h');
  await expect
    .poll(async () => (await cleo.client.from('messages').select('body').order('created_at')).data)
    .toEqual([{ body: 'Je passe demain' }, { body: 'Oui, dès 9 h' }]);
  // The handle belongs to the document it was made in, so this fails as well if signing in loaded
  // the page anew.
  expect(await seen.evaluate((texts) => [...texts])).toEqual(['Je passe demain']);
});
