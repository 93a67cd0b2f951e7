/*
 * Checks when an open web app reads its version policy again, and that the blocking screen comes
 * and goes with the answer. Time is the page's fake clock, which must be installed before the
 * first load, and the policy is changed in the database between returns.
 */
import { expect, test } from 'vitest';
import { openPlace } from './browser.ts';
import { settled } from './settled.ts';

const place = openPlace();

test('an app left open asks for its version again on a return after ten minutes', async () => {
  const page = await place.device();
  const setMinimum = (version: string) =>
    place.backend.db.query(
      `update app_version_policies set min_version = $1, latest_version = $1 where platform = 'web'`,
      [version],
    );
  const comeBackAfter = async (minutes: number) => {
    await page.clock.fastForward(minutes * 60_000);
    // Moving the clock is not enough; the app looks at its age only when the page becomes visible
    // again.
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
    await settled(page);
  };
  const asked: string[] = [];
  page.on('request', (request) => {
    if (request.url().endsWith('/rpc/get_app_version_policy')) asked.push(request.url());
  });
  const required = page.getByRole('heading', { name: 'Mise à jour nécessaire' });
  const signIn = page.getByText('Connecte-toi ou crée ton compte');

  await page.clock.install();
  await page.goto('/signin');
  await signIn.waitFor();
  await settled(page);
  // More than one on a slow machine: a read without a reply is sent again.
  const atStart = asked.length;
  expect(atStart).toBeGreaterThan(0);

  await setMinimum('9.0.0');
  // Nine minutes are too few. Two more make 11 since the last read, so the return in between did
  // not start the count anew.
  await comeBackAfter(9);
  expect(asked).toHaveLength(atStart);
  await comeBackAfter(2);
  await required.waitFor();

  // Offline, the block stays.
  await page.context().setOffline(true);
  await comeBackAfter(11);
  await page.context().setOffline(false);
  expect(await required.isVisible()).toBe(true);

  await setMinimum('1.0.0');
  await comeBackAfter(11);
  await required.waitFor({ state: 'detached' });
  await page.getByRole('heading', { level: 1 }).waitFor();

  // A page needs no shop: it is read again.
  await setMinimum('9.0.0');
  await comeBackAfter(11);
  await required.waitFor();
  await setMinimum('1.0.0');
  // The clock stands still here: the button reads the policy without waiting for ten minutes to
  // pass.
  await page.getByRole('button', { name: 'Mettre à jour' }).click();
  await required.waitFor({ state: 'detached' });
});
