/*
 * Walks through the privacy settings' list of blocked accounts and Pages in a real browser: the
 * blocks are written straight into the database, lifted one by one on screen, and looked for in
 * the table at the end.
 */
import { expect, test } from 'vitest';
import { makePage, makePerson } from '../person.ts';
import { faultyControls, openPlace } from './browser.ts';

const place = openPlace();

test('a person sees whom they blocked, and lets them back', async () => {
  const [me, other] = [await makePerson(place.backend), await makePerson(place.backend)];
  await makePage(place.backend, other, { name: 'Chez Awa' });
  const { db } = place.backend;
  await db.query(`insert into blocks (blocker_account_id, blocked_account_id) values ($1, $2)`, [
    me.id,
    other.id,
  ]);
  // The Page's block is dated a minute ahead, which gives the two rows a clear order in time.
  await db.query(
    `insert into blocks (blocker_account_id, blocked_page_id, created_at)
     select $1, id, now() + interval '1 minute' from pages where name = 'Chez Awa'`,
    [me.id],
  );
  const page = await place.open(me, '/settings/privacy');
  await page.getByRole('button', { name: /bloqués/ }).click();

  await page.getByRole('button', { name: /Chez Awa/ }).waitFor();
  await expect.poll(() => faultyControls(page)).toEqual([]);
  await page.getByRole('button', { name: 'Débloquer' }).first().click();
  // The next click has no `.first()` and fails on two matches, so one row must be gone before it.
  await expect.poll(() => page.getByRole('button', { name: 'Débloquer' }).count()).toBe(1);
  await page.getByRole('button', { name: 'Débloquer' }).click();
  await page.getByText('Aucun compte ou Page bloqué.').waitFor();
  const { rows } = await db.query(`select from blocks where blocker_account_id = $1`, [me.id]);
  expect(rows).toEqual([]);
});
