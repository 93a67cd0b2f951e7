/*
 * Drives the feed in a browser while the tests change the backend behind it, through members'
 * clients or straight SQL. The tests share one place, which gives them their people, pages and
 * database. Screen checks are polled where a change takes time; settled comes before steps that a
 * late request or render would disturb. Several tests cut or hold the get_feed_page call, to see
 * what the device shows by itself.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { makePerson, publishPost } from '../person.ts';
import { button, holdBack, openPlace } from './browser.ts';
import { rememberSession } from './device.ts';
import { settled } from './settled.ts';

const place = openPlace();

/**
 * A string name matches any part of the label, and first() takes the top card. The locator is
 * looked up again at each use, so it survives reloads.
 */
const reaction = (page: Page, name: string) => page.getByRole('button', { name }).first();

test('two people, live: new posts are announced, and reactions stay', async () => {
  const [anna, bea] = [await place.member('Anna'), await place.member('Bea')];
  const page = await place.open(bea);
  await page.getByText("Aucune publication pour l'instant — sois la première.").waitFor();
  // The announcement needs the channel, which opens beside the first read.
  await settled(page);
  // Published only once the page has read an empty feed, so the button awaited next can come from
  // nothing but the announcement.
  const post = await publishPost(anna, 'Bonjour tout le monde');
  await page.getByRole('button', { name: 'Recharger...' }).click();
  await page.getByText('Bonjour tout le monde').waitFor();
  await expect.poll(() => page.getByRole('button', { name: 'Recharger...' }).count()).toBe(0);

  const heart = reaction(page, 'Aimer');
  await heart.click();
  const own = reaction(page, 'Retirer ma réaction');
  await expect.poll(() => own.textContent()).toBe('❤️1');
  // Held for 800 ms, the press opens the choice of reactions; the plain click further down takes
  // the reaction back instead.
  await own.click({ delay: 800 });
  await page.getByRole('button', { name: 'Ça me met en colère' }).click();
  // The number counts likes alone: changing the heart to anger turns "❤️1" into "😠0", and
  // like_count on the server falls to 0 with it.
  await expect.poll(() => own.textContent()).toBe('😠0');
  await expect
    .poll(async () => {
      // Asked through the other member's client, so the answer comes from the server and not from
      // what Bea's page assumes.
      const { data } = await anna.client.rpc('get_post_engagement', { p_post_ids: [post] });
      return data[0].like_count;
    })
    .toBe(0);
  await page.reload();
  await expect.poll(() => own.textContent()).toBe('😠0');
  await own.click();
  await heart.waitFor();

  await expect
    .poll(async () => {
      // Comparing the whole list demands exactly one row for Bea, although the post was on her
      // screen both before and after the reload.
      const { rows } = await place.backend.db.query(
        `select post_id from post_views where viewer_id = $1`,
        [bea.id],
      );
      return rows;
    })
    .toEqual([{ post_id: post }]);
});

test('a feed that opens slowly shows what was done in it, and unfolds one post at a time', async () => {
  const [anna, bea] = [await place.member('Anna'), await place.member('Bea')];
  // 9 × 20 + 20 = 200 characters, of which the last 20 form one unbroken word.
  const long = 'Ma routine du soir. '.repeat(9) + 'x'.repeat(20);
  await publishPost(anna, long);
  // Both texts are the same, so a feed that remembered unfolding by text would open two cards and
  // show "Voir moins" twice.
  await publishPost(anna, long);
  const page = await place.open(bea);
  await button(page, 'Voir plus').first().click();
  await expect.poll(() => button(page, 'Voir moins').count()).toBe(1);
  await reaction(page, 'Aimer').click();
  await reaction(page, 'Retirer ma réaction').waitFor();
  await settled(page);

  // Must be in place before the reload. Until answer() is called, what the page shows cannot come
  // from a new feed read.
  const answer = await holdBack(page, '**/rest/v1/rpc/get_feed_page');
  await page.reload();
  await button(page, 'Voir plus').first().waitFor();
  // Counted at once, without a poll: the reaction has to be there together with the text, not
  // appear after it.
  expect(await reaction(page, 'Retirer ma réaction').count()).toBe(1);
  answer();
});

test('what is done elsewhere shows in the feed, and a post that is gone leaves it', async () => {
  const [anna, bea] = [await place.member('Anna'), await place.member('Bea')];
  const gone = await publishPost(anna, 'Bientôt supprimée');
  await publishPost(anna, 'On en parle ?');
  const page = await place.open(bea);
  const comments = button(page, 'Commentaires').first();
  await expect.poll(() => comments.textContent()).toMatch(/0$/);
  await comments.click();
  const field = page.getByRole('textbox', { name: 'Nouveau commentaire' });
  await field.fill('Oui !');
  await button(page, 'Envoyer').click();
  await expect.poll(() => field.inputValue()).toBe('');
  await page.getByText('Oui !', { exact: true }).waitFor();
  await settled(page);
  // Going back does not reload, so the feed must itself have learnt of the comment: its button
  // goes from 0 to 1.
  await page.goBack();
  await expect.poll(() => comments.textContent()).toMatch(/1$/);

  await place.backend.db.query('delete from posts where id = $1', [gone]);
  const card = page.getByText('Bientôt supprimée');
  // nth(1) is the second card, which has to be the deleted post for the reaction to meet a row
  // that no longer exists.
  await button(page, 'Aimer').nth(1).click();
  await expect.poll(() => card.count()).toBe(0);

  // By keyboard the menu opens at its button, too.
  const menu = button(page, "Plus d'options").first();
  await menu.press('Enter');
  const entry = button(page, 'Signaler la publication');
  // A key press carries no pointer position, so a menu placed by event coordinates would open far
  // from its button. Less than 150 pixels in height may lie between the two.
  await expect
    .poll(async () => Math.abs((await entry.boundingBox())!.y - (await menu.boundingBox())!.y))
    .toBeLessThan(150);
});

test('a long text unfolds and a photo opens without leaving the feed', async () => {
  const anna = await place.member('Anna');
  await publishPost(anna, `${'Une histoire de tresses. '.repeat(10)}Fin.`, { photos: 5 });
  const page = await place.open(anna);
  await page.getByRole('button', { name: 'Voir plus' }).first().click();
  await page.getByText(/Fin\.$/).waitFor();
  // Of five photos four are shown, and "+1" stands for the remaining one.
  await page.getByText('+1').waitFor();
  await page.getByRole('button', { name: 'Image jointe à la publication' }).nth(2).click();
  // nth(2) opened the third photo, index 2. Two steps back lead over index 1 to 0, where the
  // button for the previous photo must be gone.
  for (const _ of [2, 1]) {
    await page.getByRole('button', { name: 'Photo précédente' }).click();
  }
  await expect.poll(() => page.getByRole('button', { name: 'Photo précédente' }).count()).toBe(0);
  await page.keyboard.press('Escape');
  // Escape closes the photo only: the text is still unfolded, and the path checked next is still
  // the feed's.
  await page.getByRole('button', { name: 'Voir moins' }).waitFor();
  expect(new URL(page.url()).pathname).toBe('/');
});

test('a text that was unfolded still is after scrolling, and no other', async () => {
  const anna = await place.member('Anna');
  // Each body has 183 or 184 characters: "Récit " and its number, then 16 times 11 characters.
  // That is long enough to be folded.
  await place.backend.db.query(
    `insert into posts (author_account_id, type, body, visibility)
     select $1, 'TEXT', 'Récit ' || n || repeat(' de tresses', 16), 'MEMBERS'
     from generate_series(1, 45) n`,
    [anna.id],
  );
  const page = await place.open(anna);
  const unfolded = button(page, 'Voir moins');
  await button(page, 'Voir plus').first().click();
  await unfolded.waitFor();
  await page.mouse.move(200, 400);
  for (const step of [1500, 1500, 1500, -1500, -1500, -1500]) {
    await page.mouse.wheel(0, step);
    await settled(page);
    // Zero is allowed, since the unfolded card may leave the DOM while it is off screen. Two would
    // mean that a recycled row passed its unfolded state on to another post.
    expect(await unfolded.count()).toBeLessThan(2);
  }
  // Three steps down and three equal steps up end at the start, where the same post must be
  // unfolded again.
  expect(await unfolded.count()).toBe(1);
});

test('without a network the last page is there, for whoever read it', async () => {
  const [anna, bea] = [await place.member('Anna'), await place.member('Bea')];
  for (let n = 0; n < 4; n++) await publishPost(anna, `Sous une photo ${n}`, { photos: 1 });
  await publishPost(anna, 'Lu dans le taxi');
  const page = await place.open(anna);
  await page.getByText('Lu dans le taxi').waitFor();
  await page.route('**/rest/v1/rpc/get_feed_page', (route) => route.abort());
  let scrolls = 0;
  // The counter lives in the test process, so the reload does not reset it.
  await page.exposeFunction('countScroll', () => scrolls++);
  // An init script runs before the page's own code on each load, so no early scroll is missed.
  // Scroll events of inner elements do not bubble; capturing (true) catches those too.
  await page.addInitScript("addEventListener('scroll', () => countScroll(), true)");
  await page.reload();
  await page.getByText('Lu dans le taxi').waitFor();
  // A poll would pass on the first zero. The fixed second leaves time for a late scroll to show
  // up.
  await page.waitForTimeout(1000);
  expect(scrolls, 'the feed opens at rest').toBe(0);
  // Same device, other person: what was kept for Anna must not be shown to Bea, whose own read
  // still fails.
  await rememberSession(page, bea);
  await page.getByRole('button', { name: 'Réessayer' }).waitFor({ timeout: 60_000 });
  expect(await page.getByText('Lu dans le taxi').count()).toBe(0);
});

test('without a network nothing comes back that was deleted, nor whoever was blocked', async () => {
  const [anna, bea] = [await place.member('Anna'), await place.member('Bea')];
  await publishPost(anna, 'Bientôt supprimé');
  const page = await place.open(bea);
  await page.getByText('Bientôt supprimé').waitFor();
  await place.backend.db.query('delete from posts');
  await page.reload();
  await expect.poll(() => page.getByText('Bientôt supprimé').count()).toBe(0);
  // The read without the post must be finished before the network is cut, as the device can only
  // forget what it has been told is gone.
  await settled(page);
  const tunnel = '**/rest/v1/rpc/get_feed_page';
  // Opens the feed afresh and waits for the retry button, which marks the failed read, before it
  // looks for the words. Looking earlier could answer false just because nothing had been drawn
  // yet.
  const comesBack = async (words: string) => {
    await page.goto('/');
    await page.getByRole('button', { name: 'Réessayer' }).waitFor({ timeout: 60_000 });
    return (await page.getByText(words).count()) > 0;
  };
  await page.route(tunnel, (route) => route.abort());
  expect(await comesBack('Bientôt supprimé')).toBe(false);

  await page.unroute(tunnel);
  await publishPost(anna, 'Je sais où tu habites');
  await page.goto('/');
  await page.getByText('Je sais où tu habites').waitFor();
  await settled(page);
  await page.goto(`/account/${anna.id}`);
  // Cut before the block, so no fresh feed read can remove the post afterwards: blocking itself
  // must take it out of what the device keeps.
  await page.route(tunnel, (route) => route.abort());
  await button(page, "Plus d'options").click();
  await button(page, 'Bloquer').click();
  await page.getByText('Ce compte a été bloqué.').waitFor();
  expect(await comesBack('Je sais où tu habites')).toBe(false);
});

test('a feed whose reposts cannot be read shows its posts', async () => {
  const anna = await place.member('Anna');
  const { db } = place.backend;
  // At 100 percent, reposts are not left to chance. The setting is not tied to an account, so the
  // test puts it back to 3 at its end.
  await db.query('update feed_distribution_dist1_config set repost_visibility_percent = 100');
  await db.query(
    `insert into posts (author_account_id, type, body, visibility)
     select $1, 'TEXT', 'Récit ' || n, 'MEMBERS' from generate_series(1, 40) n`,
    [anna.id],
  );
  const { data: posts } = await anna.client
    .from('posts')
    .select('id')
    .eq('author_account_id', anna.id);
  const shares = posts!.map(({ id }) => ({ post_id: id, account_id: anna.id }));
  expect((await anna.client.from('shares').insert(shares)).error).toBeNull();
  // A bare device instead of place.open, because the route has to stand before the feed loads for
  // the first time.
  const page = await place.device();
  // Listening starts before the navigation, or the request could be missed. Awaiting it later
  // proves that the aborted read was really attempted; without that the test could pass with no
  // repost involved.
  const asked = page.waitForRequest('**/rest/v1/posts?*');
  await page.route('**/rest/v1/posts?*', (route) => route.abort());
  await rememberSession(page, anna);
  await asked;
  await page
    .getByText(/^Récit/)
    .first()
    .waitFor();
  await db.query('update feed_distribution_dist1_config set repost_visibility_percent = 3');
});

test('a thousand posts keep a few cards in the page', async () => {
  const anna = await place.member('Anna');
  await place.backend.db.query(
    `insert into posts (author_account_id, type, body, visibility)
     select $1, 'TEXT', 'Publication ' || n, 'MEMBERS' from generate_series(1, 1000) n`,
    [anna.id],
  );
  const page = await place.open(anna);
  await page
    .getByText(/^Publication/)
    .first()
    .waitFor();
  const menus = page.getByRole('button', { name: "Plus d'options" });
  // Cards leave the DOM as the feed scrolls, so the texts are gathered over many turns; the set
  // drops those met twice.
  const seen = new Set<string>();
  // The wheel acts on what lies under the pointer, which must therefore be over the feed.
  await page.mouse.move(200, 400);
  await expect
    .poll(
      async () => {
        // The poll also does the scrolling: each turn moves 1200 pixels on, until more than 200
        // different posts have passed.
        await page.mouse.wheel(0, 1200);
        for (const text of await page.getByText(/^Publication/).allTextContents()) seen.add(text);
        return seen.size;
      },
      { timeout: 120_000, interval: 100 },
    )
    .toBeGreaterThan(200);
  // More than 200 posts went by, yet fewer than 30 menu buttons may exist: cards are reused or
  // removed, not piled up.
  expect(await menus.count()).toBeLessThan(30);
});

test('who reads a post comes back to the same place, and nothing was loaded meanwhile', async () => {
  const anna = await place.member('Anna');
  await place.backend.db.query(
    `insert into posts (author_account_id, type, body, visibility)
     select $1, 'TEXT', 'Récit ' || n || repeat(' et la suite', n % 8), 'MEMBERS'
     from generate_series(1, 300) n`,
    [anna.id],
  );
  const page = await place.open(anna);
  const posts = page.getByText(/^Récit/).filter({ visible: true });
  await posts.first().waitFor();
  await page.mouse.move(200, 400);
  let loads = 0;
  page.on('request', (request) => {
    if (request.url().endsWith('/rpc/get_feed_page')) loads++;
  });
  for (let round = 0; round < 4; round++) {
    for (let i = 0; i < 5; i++) {
      await page.mouse.wheel(0, 700);
      await page.waitForTimeout(100);
    }
    await settled(page);
    // Takes the first post whose top lies between 150 and 650, clear of the screen's edges. Text
    // and position are read in one evaluation, so they belong to the same moment.
    const onScreen = await posts.evaluateAll((all) =>
      all
        .map((it) => ({ text: it.textContent!, y: Math.round(it.getBoundingClientRect().y) }))
        .find(({ y }) => y > 150 && y < 650),
    );
    // Without exact, "Récit 1" would also match "Récit 10".
    const post = page.getByText(onScreen!.text, { exact: true }).filter({ visible: true });
    const loadsBefore = loads;
    // A double tap opens it once: one step back leads here again.
    await post.dblclick();
    await page.waitForURL('**/post/*');
    await settled(page);
    expect(loads).toBe(loadsBefore);
    await page.goBack();
    await expect.poll(async () => Math.round((await post.boundingBox())!.y)).toBe(onScreen!.y);
    await settled(page);
    // Measured again once the page is quiet: the place must hold, not just be passed through.
    expect(Math.round((await post.boundingBox())!.y)).toBe(onScreen!.y);
  }
});

test('Tab and screen readers meet the posts in the order in which they are seen', async () => {
  const anna = await place.member('Anna');
  // Posts whose number ends in 3 or 7 get a photo, 16 of the 80, so rows of different heights are
  // mixed.
  await place.backend.db.query(
    `with made as (
       insert into posts (author_account_id, type, body, visibility)
       select $1, 'TEXT', 'Publication ' || n, 'MEMBERS' from generate_series(1, 80) n
       returning id, body)
     insert into post_media (post_id, url, position)
     select id, 'post-media/a.jpg', 0 from made where body ~ '[37]$'`,
    [anna.id],
  );
  const page = await place.open(anna);
  const posts = page.getByText(/^Publication \d+$/);
  await posts.first().waitFor();
  await page.mouse.move(200, 400);
  for (const step of [900, 900, 900, 2500, 2500, -700, -700, -3000, 1300]) {
    await page.mouse.wheel(0, step);
    await settled(page);
    // In one step: between two, rows may be recycled.
    const tops = await page.evaluate(() =>
      Array.from(document.querySelectorAll('[data-index]'), (row) =>
        Math.round(row.getBoundingClientRect().top),
      ),
    );
    expect(tops.length).toBeGreaterThan(2);
    // The rows come in document order, which Tab and screen readers follow. If sorting by top
    // changes nothing, that order is also the visible one.
    expect(tops).toEqual(tops.toSorted((a, b) => a - b));
  }

  // Over several screens, along which rows are recycled under the focus.
  const shares = page.getByRole('button', { name: 'Partager' });
  await shares.nth(2).focus();
  // offsetTop does not change with scrolling, so values from before and after a Tab can be
  // compared. Focus that leaves the rows makes closest return null, and the test fails.
  const focusedTop = () =>
    page.evaluate(() => {
      const row = document.activeElement!.closest('[data-index]') as HTMLElement;
      return row.offsetTop;
    });
  let top = await focusedTop();
  for (let i = 0; i < 60; i++) {
    await page.keyboard.press('Tab');
    const next = await focusedTop();
    // Equal is fine, as a row has several buttons. Going backwards, or 800 pixels or more ahead,
    // would mean that the focus jumped.
    expect(next).toBeGreaterThanOrEqual(top);
    expect(next - top).toBeLessThan(800);
    top = next;
  }
});

test('the tour explains two buttons, once', async () => {
  const page = await place.open(await makePerson(place.backend));
  await page.getByRole('heading', { name: 'Scanner' }).waitFor();
  const next = page.getByRole('button', { name: 'Suivant' });
  const stood = await next.boundingBox();
  // A browser scrolls to what gets the focus, which must not move the light off the button that it shows.
  await next.evaluate((it) => it.scrollIntoView({ block: 'start', inline: 'start' }));
  expect(await next.boundingBox()).toEqual(stood);
  await next.click();
  await page.getByRole('heading', { name: 'Publier' }).waitFor();
  await page.getByRole('button', { name: "C'est parti" }).click();
  await settled(page);
  await page.reload();
  await page.getByText('Publication').first().waitFor();
  await settled(page);
  const tour = page.getByRole('heading', { name: 'Scanner' });
  expect(await tour.count()).toBe(0);

  // Asked for again, it opens while the browser goes back to the feed, and "back" closes only the tour.
  await page.getByRole('button', { name: 'Support client' }).click();
  await page.getByRole('button', { name: "Revoir la visite de l'accueil" }).click();
  await tour.waitFor();
  await settled(page);
  // Counted after the navigation has settled, since going back to the feed must not close the tour
  // that has just opened.
  expect(await tour.count()).toBe(1);
  await page.goBack();
  await tour.waitFor({ state: 'detached' });
  await settled(page);
  expect(new URL(page.url()).pathname).toBe('/');
  await page.getByRole('button', { name: 'Support client' }).waitFor();
});
