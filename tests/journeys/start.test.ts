import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { weighFirstVisit } from '../../local/first-visit.ts';
import { makePerson } from '../person.ts';
import { openPlace, PHONE, WIDE } from './browser.ts';

const place = openPlace();

test('a first visit stays light', async () => {
  const { bytes, parts } = await weighFirstVisit(await place.device(), '/');
  expect(bytes, parts.join('\n')).toBeLessThan(420_000);
  expect(bytes, parts.join('\n')).toBeGreaterThan(100_000);
});

/** Holds the app's code back, as a slow network does, until the returned function is called. */
async function delayApp(page: Page): Promise<() => void> {
  let arrive = () => {};
  const arrival = new Promise<void>((resolve) => {
    arrive = resolve;
  });
  await page.route('**/entry-*.js', async (route) => {
    await arrival;
    await route.continue();
  });
  return arrive;
}

test.each([
  { locale: 'fr-FR', viewport: PHONE, title: /^Un produit dangereux/, start: 'Commencer →' },
  { locale: 'en-GB', viewport: WIDE, title: /^A dangerous product/, start: 'Get started →' },
])('the start page is read and pressed before the app is there ($locale)', async (visit) => {
  const page = await place.device(visit);
  const arrive = await delayApp(page);
  await page.goto('/', { waitUntil: 'commit' });
  const parts = [
    page.getByRole('heading', { name: visit.title }),
    page.getByRole('main').getByRole('button', { name: visit.start }),
    page.getByRole('banner').getByRole('button'),
  ];
  const places = () => Promise.all(parts.map((part) => part.boundingBox()));
  const before = await places();
  await parts[1]!.click();
  arrive();
  await page.waitForURL('**/signin');
  await page.getByRole('button', { name: 'Google' }).waitFor();
  await page.goBack();
  await parts[0]!.waitFor();
  expect(await places()).toEqual(before);
});

test('whoever has a session never sees the start page', async () => {
  const page = await place.open(await makePerson(place.backend));
  const arrive = await delayApp(page);
  await page.reload({ waitUntil: 'commit' });
  await page.getByText('Orvelle').waitFor();
  expect(await page.getByRole('heading').count()).toBe(0);
  arrive();
  await page.getByText('Aucune publication').waitFor();
});
