/*
 * Guards how the web app arrives: how much code a first visit loads, whether each part can run,
 * and what a visitor sees while the code is still on its way. Most of it works by getting between
 * the page and its scripts, holding them back, failing them or listing them, so these hooks have
 * to be in place before the page is loaded or reloaded. The weights are compared with the shared
 * `LIMITS`, and a failure prints the parts that make up the total.
 */
import { expect, test } from 'vitest';
import { LIMITS, readCodeFiles, weighCode } from '../../local/code-weight.ts';
import { weighVisit } from '../../local/first-visit.ts';
import { webFolder } from '../../local/web-build.ts';
import { makePerson } from '../person.ts';
import { holdBack, openPlace, PHONE, WIDE } from './browser.ts';
import { settled } from './settled.ts';

const place = openPlace();

// What grew says `npm run build`, and `local/code-weight.ts` why it matters.
test.each(['start', 'signin'] as const)('the %s screen stays light for strangers', async (name) => {
  const { bytes, parts } = await weighVisit(await place.device(), name);
  expect(bytes, parts.join('\n')).toBeLessThan(LIMITS[name]);
  // A floor as well as a ceiling: a visit that failed to load its code would weigh next to nothing
  // and pass the first check.
  expect(bytes, parts.join('\n')).toBeGreaterThan(100_000);
});

// `weighCode` runs while the tests are being collected, before any hook, so what it weighs must
// exist by then.
test.each(weighCode(webFolder))('$name stays light', ({ name, bytes, parts }) => {
  expect(bytes, parts.join('\n')).toBeLessThan(LIMITS[name]);
});

test('every part of the app has all that it needs', async () => {
  const page = await place.device();
  await page.goto('/');
  await page.locator('#root h1').waitFor();
  // This function runs inside the page and cannot see variables of the test, so the table of parts
  // and module numbers is passed in as its argument.
  const faults = await page.evaluate(async (modules) => {
    const { pageCode, __r: run } = globalThis as unknown as {
      pageCode: { load: (part: string) => Promise<void> };
      __r: (module: number) => unknown;
    };
    const faults: string[] = [];
    for (const [part, module] of Object.entries(modules)) {
      // Loading alone does not show that something is missing; running the module does. Errors are
      // gathered per part, so one broken part does not hide the next.
      try {
        await pageCode.load(part);
        run(module);
      } catch (error) {
        faults.push(`${part}: ${error}`);
      }
    }
    return faults;
  }, readCodeFiles(webFolder).modules);
  expect(faults).toEqual([]);
});

const APP = '**/app-*.js';

test.each([
  { locale: 'fr-FR', viewport: PHONE, title: /^Un produit dangereux/, start: 'Commencer →' },
  { locale: 'en-GB', viewport: WIDE, title: /^A dangerous product/, start: 'Get started →' },
])('the start page is read and pressed before the app is there ($locale)', async (visit) => {
  const page = await place.device(visit);
  const arrive = await holdBack(page, APP);
  // The default is to wait for the load event, which may not come while the app's script is held
  // back.
  await page.goto('/', { waitUntil: 'commit' });
  const parts = [
    page.getByRole('heading', { name: visit.title }),
    page.getByRole('main').getByRole('button', { name: visit.start }),
    page.getByRole('banner').getByRole('button'),
  ];
  const places = () => Promise.all(parts.map((part) => part.boundingBox()));
  await parts[0]!.waitFor();
  // A font that arrives late would move the text and spoil the positions measured next. The empty
  // `then` keeps the font set itself from being sent back to the test.
  await page.evaluate(() => document.fonts.ready.then(() => {}));
  const before = await places();
  // Pressed while the app's code is still held: the press has to be kept and carried out once
  // `arrive` lets the code through.
  await parts[1]!.click();
  arrive();
  await page.waitForURL('**/signin');
  await page.getByRole('button', { name: 'Google' }).waitFor();
  await settled(page);
  await page.goBack();
  await parts[0]!.waitFor();
  // By now the app is running, and its start page must stand exactly where the early one stood, to
  // the same position and size.
  await expect.poll(places).toEqual(before);
});

test('whoever has a session never sees the start page', async () => {
  const page = await place.open(await makePerson(place.backend));
  const arrive = await holdBack(page, APP);
  // Listening starts after the first opening, so only what the reload asks for is listed.
  const asked: string[] = [];
  page.on('request', (request) => asked.push(request.url()));
  await page.reload({ waitUntil: 'commit' });
  await page.getByText('Orvelle').waitFor();
  // Checked while the app is still held back, when a start page shown by mistake would have its
  // heading on screen.
  expect(await page.getByRole('heading').count()).toBe(0);
  arrive();
  await page.getByText('Aucune publication').waitFor();
  // Nor pays for its code.
  expect(asked.filter((address) => /\/start-\w+\.js$/.test(address))).toEqual([]);
});

test.each(['packages', 'app', 'start'])(
  'the app starts though its file %s fails once',
  async (name) => {
    const page = await place.device();
    const failed: string[] = [];
    await page.route(`**/js/web/${name}-*.js`, async (route) => {
      // `push` returns the new length: the first request gets 1 and is aborted, the next gets 2
      // and goes through. The list thus counts requests, failed or not, and more than one proves a
      // second try.
      if (failed.push(name) === 1) await route.abort();
      else await route.continue();
    });
    await page.goto('/');
    await page.locator('#root h1').waitFor();
    expect(failed.length).toBeGreaterThan(1);
  },
);
