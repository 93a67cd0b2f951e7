import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { makePerson, type Person } from '../person.ts';
import { openPlace } from './browser.ts';
import { rememberSession } from './device.ts';

const place = openPlace();

async function makeReader(name: string): Promise<Person> {
  const person = await makePerson(place.backend);
  const { db } = place.backend;
  await db.query(`update profiles set display_name = $2 where account_id = $1`, [person.id, name]);
  await db.query(`update account_settings set home_tour_seen_at = now() where account_id = $1`, [
    person.id,
  ]);
  return person;
}

async function publish(author: Person, body: string, photos = 0): Promise<string> {
  const { data, error } = await author.client
    .from('posts')
    .insert({
      author_account_id: author.id,
      type: photos ? 'IMAGE' : 'TEXT',
      body,
      visibility: 'MEMBERS',
    })
    .select('id')
    .single();
  if (error) throw new Error(error.message);
  for (let position = 0; position < photos; position++) {
    const url = `post-media/${author.id}/${position}.jpg`;
    await author.client.from('post_media').insert({ post_id: data.id, url, position });
  }
  return data.id;
}

const openFeed = async (person: Person) => {
  const page = await place.device();
  await rememberSession(page, person);
  return page;
};
const reaction = (page: Page, name: string) => page.getByRole('button', { name }).first();

test('two people, live: new posts are announced, and reactions stay', async () => {
  const [anna, bea] = [await makeReader('Anna'), await makeReader('Bea')];
  const page = await openFeed(bea);
  await page.getByText("Aucune publication pour l'instant — sois la première.").waitFor();
  // The announcement needs the channel, which opens beside the first read.
  await page.waitForTimeout(1500);
  const post = await publish(anna, 'Bonjour tout le monde');
  await page.getByRole('button', { name: 'Recharger...' }).click();
  await page.getByText('Bonjour tout le monde').waitFor();
  expect(await page.getByRole('button', { name: 'Recharger...' }).count()).toBe(0);

  const heart = reaction(page, 'Aimer');
  await heart.click();
  const own = reaction(page, 'Retirer ma réaction');
  await expect.poll(() => own.textContent()).toBe('❤️1');
  await own.click({ delay: 800 });
  await page.getByRole('button', { name: 'Ça me met en colère' }).click();
  await expect.poll(() => own.textContent()).toBe('😠0');
  await expect
    .poll(async () => {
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
      const { rows } = await place.backend.db.query(
        `select post_id from post_views where viewer_id = $1`,
        [bea.id],
      );
      return rows;
    })
    .toEqual([{ post_id: post }]);
});

test('a long text unfolds and a photo opens without leaving the feed', async () => {
  const anna = await makeReader('Anna');
  await publish(anna, `${'Une histoire de tresses. '.repeat(10)}Fin.`, 5);
  const page = await openFeed(anna);
  await page.getByRole('button', { name: 'Voir plus' }).first().click();
  await page.getByText(/Fin\.$/).waitFor();
  await page.getByText('+1').waitFor();
  await page.getByRole('button', { name: 'Image jointe à la publication' }).nth(2).click();
  for (const _ of [2, 1]) {
    await page.getByRole('button', { name: 'Photo précédente' }).click();
    await page.waitForTimeout(700);
  }
  await expect.poll(() => page.getByRole('button', { name: 'Photo précédente' }).count()).toBe(0);
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Voir moins' }).waitFor();
  expect(new URL(page.url()).pathname).toBe('/');
});

test('without a network the last page is there, for whoever read it', async () => {
  const [anna, bea] = [await makeReader('Anna'), await makeReader('Bea')];
  for (let n = 0; n < 4; n++) await publish(anna, `Sous une photo ${n}`, 1);
  await publish(anna, 'Lu dans le taxi');
  const page = await openFeed(anna);
  await page.getByText('Lu dans le taxi').waitFor();
  await page.route('**/rest/v1/rpc/get_feed', (route) => route.abort());
  let scrolls = 0;
  await page.exposeFunction('countScroll', () => scrolls++);
  await page.addInitScript("addEventListener('scroll', () => countScroll(), true)");
  await page.reload();
  await page.getByText('Lu dans le taxi').waitFor();
  await page.waitForTimeout(1000);
  expect(scrolls, 'the feed opens at rest').toBe(0);
  await rememberSession(page, bea);
  await page.getByRole('button', { name: 'Réessayer' }).waitFor({ timeout: 60_000 });
  expect(await page.getByText('Lu dans le taxi').count()).toBe(0);
});

test('a thousand posts keep a few cards in the page', async () => {
  const anna = await makeReader('Anna');
  await place.backend.db.query(
    `insert into posts (author_account_id, type, body, visibility)
     select $1, 'TEXT', 'Publication ' || n, 'MEMBERS' from generate_series(1, 1000) n`,
    [anna.id],
  );
  const page = await openFeed(anna);
  await page
    .getByText(/^Publication/)
    .first()
    .waitFor();
  const menus = page.getByRole('button', { name: "Plus d'options" });
  const seen = new Set<string>();
  await page.mouse.move(200, 400);
  for (let i = 0; i < 60; i++) {
    await page.mouse.wheel(0, 1200);
    await page.waitForTimeout(100);
    for (const text of await page.getByText(/^Publication/).allTextContents()) seen.add(text);
  }
  expect(seen.size).toBeGreaterThan(200);
  expect(await menus.count()).toBeLessThan(30);
});

test('who reads a post comes back to the same place, and nothing was loaded meanwhile', async () => {
  const anna = await makeReader('Anna');
  await place.backend.db.query(
    `insert into posts (author_account_id, type, body, visibility)
     select $1, 'TEXT', 'Récit ' || n || repeat(' et la suite', n % 8), 'MEMBERS'
     from generate_series(1, 300) n`,
    [anna.id],
  );
  const page = await openFeed(anna);
  const posts = page.getByText(/^Récit/).filter({ visible: true });
  await posts.first().waitFor();
  await page.mouse.move(200, 400);
  let loads = 0;
  page.on('request', (request) => {
    if (request.url().endsWith('/rpc/get_feed')) loads++;
  });
  for (let round = 0; round < 4; round++) {
    for (let i = 0; i < 5; i++) {
      await page.mouse.wheel(0, 700);
      await page.waitForTimeout(100);
    }
    await page.waitForLoadState('networkidle');
    const onScreen = await posts.evaluateAll((all) =>
      all
        .map((it) => ({ text: it.textContent!, y: Math.round(it.getBoundingClientRect().y) }))
        .find(({ y }) => y > 150 && y < 650),
    );
    const post = page.getByText(onScreen!.text, { exact: true }).filter({ visible: true });
    const loadsBefore = loads;
    // A double tap opens it once: one step back leads here again.
    await post.dblclick();
    await page.waitForURL('**/post/*');
    await page.waitForTimeout(1000);
    expect(loads).toBe(loadsBefore);
    await page.goBack();
    await expect.poll(async () => Math.round((await post.boundingBox())!.y)).toBe(onScreen!.y);
    await page.waitForTimeout(500);
    expect(Math.round((await post.boundingBox())!.y)).toBe(onScreen!.y);
  }
});

test('Tab and screen readers meet the posts in the order in which they are seen', async () => {
  const anna = await makeReader('Anna');
  await place.backend.db.query(
    `with made as (
       insert into posts (author_account_id, type, body, visibility)
       select $1, 'TEXT', 'Publication ' || n, 'MEMBERS' from generate_series(1, 80) n
       returning id, body)
     insert into post_media (post_id, url, position)
     select id, 'post-media/a.jpg', 0 from made where body ~ '[37]$'`,
    [anna.id],
  );
  const page = await openFeed(anna);
  const posts = page.getByText(/^Publication \d+$/);
  await posts.first().waitFor();
  await page.mouse.move(200, 400);
  for (const step of [900, 900, 900, 2500, 2500, -700, -700, -3000, 1300]) {
    await page.mouse.wheel(0, step);
    await page.waitForTimeout(300);
    const tops = await posts.evaluateAll((all) =>
      all.map((it) => Math.round(it.getBoundingClientRect().top)),
    );
    expect(tops.length).toBeGreaterThan(2);
    expect(tops).toEqual(tops.toSorted((a, b) => a - b));
  }

  // Over several screens, along which rows are recycled under the focus.
  const shares = page.getByRole('button', { name: 'Partager' });
  await shares.nth(2).focus();
  const focusedTop = () =>
    page.evaluate(() => {
      const row = document.activeElement!.closest('[data-index]') as HTMLElement;
      return row.offsetTop;
    });
  let top = await focusedTop();
  for (let i = 0; i < 60; i++) {
    await page.keyboard.press('Tab');
    const next = await focusedTop();
    expect(next).toBeGreaterThanOrEqual(top);
    expect(next - top).toBeLessThan(800);
    top = next;
  }
});

test('the tour explains two buttons, once', async () => {
  const page = await openFeed(await makePerson(place.backend));
  await page.getByRole('heading', { name: 'Scanner' }).waitFor();
  await page.getByRole('button', { name: 'Suivant' }).click();
  await page.getByRole('heading', { name: 'Publier' }).waitFor();
  await page.getByRole('button', { name: "C'est parti" }).click();
  await page.waitForTimeout(500);
  await page.reload();
  await page.getByText('Publication').first().waitFor();
  await page.waitForTimeout(1000);
  expect(await page.getByRole('heading', { name: 'Scanner' }).count()).toBe(0);
});
