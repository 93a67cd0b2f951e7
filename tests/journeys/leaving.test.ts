import { expect, test } from 'vitest';
import { makePerson, publishPost } from '../person.ts';
import { openPlace } from './browser.ts';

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
      dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));
      return document.documentElement.style.visibility;
    });
  expect(await wake()).toBe('hidden');
  await expect.poll(() => secret.isVisible()).toBe(true);
  await page.evaluate(() => {
    for (const key of Object.keys(localStorage))
      if (key.startsWith('sb-')) localStorage.removeItem(key);
  });
  expect(await wake()).toBe('hidden');
  await page.waitForURL('**/signin*');
  expect(await secret.isVisible()).toBe(false);
});
