import { expect, test } from 'vitest';
import { weighFirstVisit } from '../../local/first-visit.ts';
import { makePerson } from '../person.ts';
import { holdBack, openPlace, PHONE, WIDE } from './browser.ts';
import { settled } from './settled.ts';

const place = openPlace();

test('a first visit stays light', async () => {
  const { bytes, parts } = await weighFirstVisit(await place.device(), '/');
  expect(bytes, parts.join('\n')).toBeLessThan(420_000);
  expect(bytes, parts.join('\n')).toBeGreaterThan(100_000);
});

const APP = '**/entry-*.js';

test.each([
  { locale: 'fr-FR', viewport: PHONE, title: /^Un produit dangereux/, start: 'Commencer →' },
  { locale: 'en-GB', viewport: WIDE, title: /^A dangerous product/, start: 'Get started →' },
])('the start page is read and pressed before the app is there ($locale)', async (visit) => {
  const page = await place.device(visit);
  const arrive = await holdBack(page, APP);
  await page.goto('/', { waitUntil: 'commit' });
  const parts = [
    page.getByRole('heading', { name: visit.title }),
    page.getByRole('main').getByRole('button', { name: visit.start }),
    page.getByRole('banner').getByRole('button'),
  ];
  const places = () => Promise.all(parts.map((part) => part.boundingBox()));
  await parts[0]!.waitFor();
  await page.evaluate(() => document.fonts.ready.then(() => {}));
  const before = await places();
  await parts[1]!.click();
  arrive();
  await page.waitForURL('**/signin');
  await page.getByRole('button', { name: 'Google' }).waitFor();
  await settled(page);
  await page.goBack();
  await parts[0]!.waitFor();
  await expect.poll(places).toEqual(before);
});

test('whoever has a session never sees the start page', async () => {
  const page = await place.open(await makePerson(place.backend));
  const arrive = await holdBack(page, APP);
  await page.reload({ waitUntil: 'commit' });
  await page.getByText('Orvelle').waitFor();
  expect(await page.getByRole('heading').count()).toBe(0);
  arrive();
  await page.getByText('Aucune publication').waitFor();
});
