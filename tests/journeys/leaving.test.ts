import { expect, test } from 'vitest';
import { makePerson } from '../person.ts';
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
