/*
 * Checks in two ways that the built app works in old browsers. The first test only reads the
 * scripts, so it runs on any machine that has the build. The others start an old Chrome with demo
 * data, partly with newer built-ins deleted, and go through screens while page errors are
 * collected. The last two make the browser fail on purpose and expect the message that it is too
 * old.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { parse } from 'acorn';
import type { Page } from 'playwright-core';
import { describe, expect, test } from 'vitest';
import { webFolder } from '../../local/web-build.ts';
import { DEMO_LOGINS, DEMO_PASSWORD, seedDemo } from '../../supabase/seed/index.ts';
import { signIn } from './accounts.ts';
import { button, openPlace } from './browser.ts';
import { launchOldChrome, WITHOUT_OLD_CHROME } from './old-chrome.ts';
import { settled } from './settled.ts';

/** Every script of the build, those inside the page too. */
function scripts(): [name: string, code: string][] {
  // The names found are relative to `webFolder`, subfolders included, which is why they are joined
  // to it again for reading.
  const files = readdirSync(webFolder, { recursive: true, encoding: 'utf8' })
    .filter((name) => name.endsWith('.js'))
    .map((name): [string, string] => [name, readFileSync(join(webFolder, name), 'utf8')]);
  const page = readFileSync(join(webFolder, 'index.html'), 'utf8');
  // Matches only tags without attributes, so scripts loaded through `src` are left to the file
  // list. The lazy `*?` stops at the first closing tag; a greedy one would join several scripts
  // into one.
  const inside = [...page.matchAll(/<script>([\s\S]*?)<\/script>/g)];
  return [...files, ...inside.map(([, code], i): [string, string] => [`script ${i}`, code!])];
}

test('the oldest browsers can read all code', () => {
  for (const [name, code] of scripts()) {
    // Parsing as ES2020 lets `a ?? b` through but throws on `a ||= b`, which came a year later.
    // The search after it is for lookbehinds, which ES2020 does allow. It takes up to 40
    // characters before and 20 after, enough to find the spot in a long line, and leaves named
    // groups such as `(?<year>` alone.
    expect(() => parse(code, { ecmaVersion: 2020 }), name).not.toThrow();
    // Safari read these years after the rest of that version.
    expect(code.match(/.{0,40}\(\?<[=!].{0,20}/)?.[0], name).toBeUndefined();
  }
});

/**
 * Takes away what came to Chrome after version 88, and what `src/platform/built-ins.ts` stands in for. Firefox got its
 * `Segmenter` years later.
 */
const TO_CHROME_88 = `
  for (const name of ['at', 'findLast', 'findLastIndex', 'toReversed', 'toSorted', 'toSpliced', 'with', 'group'])
    delete Array.prototype[name];
  for (const type of [String, Object.getPrototypeOf(Int8Array)]) delete type.prototype.at;
  for (const name of ['toReversed', 'toSorted', 'with', 'findLast', 'findLastIndex'])
    delete Object.getPrototypeOf(Int8Array).prototype[name];
  for (const [owner, names] of [
    [String.prototype, ['replaceAll']],
    [Object, ['hasOwn']],
    [AbortSignal, ['abort', 'timeout']],
    [AbortSignal.prototype, ['throwIfAborted', 'reason']],
    [Crypto.prototype, ['randomUUID']],
    [Element.prototype, ['checkVisibility']],
    [globalThis, ['structuredClone', 'reportError', 'navigation', 'scheduler']],
    [Intl, ['Segmenter']],
  ]) for (const name of names) delete owner[name];
`;

// The constant is both condition and reason: a text skips the group and ends up in its title,
// undefined lets it run.
describe.skipIf(WITHOUT_OLD_CHROME)(`in an old Chrome ${WITHOUT_OLD_CHROME ?? ''}`, () => {
  const place = openPlace(seedDemo, launchOldChrome);

  // The query must name its column `id`, hence the `as id` in those below. With no row it throws,
  // so a gap in the demo data shows at once.
  const idOf = async (query: string) => {
    const { rows } = await place.backend.db.query<{ id: string }>(query);
    return rows[0]!.id;
  };

  async function mainScreens() {
    // Starts from a range that has a product and goes on to its Page and a product of that Page,
    // so the addresses belong together and none leads to an empty range.
    const range = await idOf('select range_id as id from product_range_items limit 1');
    const shop = await idOf(`select page_id as id from product_ranges where id = '${range}'`);
    const product = await idOf(`select id from products where page_id = '${shop}' limit 1`);
    const post = await idOf('select post_id as id from comments limit 1');
    return [
      ...['/', `/post/${post}`, '/discover', '/messages', '/notifications', '/profile', '/saved'],
      ...['/settings', '/plans', '/cart', '/hub', '/scan-history', '/assistant', '/assistant/chat'],
      ...['/product-authenticity/capture', '/skin-analysis/capture', '/support', '/pages'],
      ...[`/shop/${shop}`, `/gamme/${range}`, `/produit/${product}`, `/page/${shop}`],
    ];
  }

  /** What went wrong on a page, as it happens. */
  function faultsOf(page: Page): string[] {
    // The list is returned while still empty and filled by the listeners afterwards. Call this
    // before the first navigation and read the list at the end, or early faults are missed.
    const faults: string[] = [];
    page.on('pageerror', (error) => faults.push(`${page.url()}: ${error.stack}`));
    page.on('console', (message) => {
      if (message.type() === 'error') faults.push(`${page.url()}: ${message.text()}`);
    });
    return faults;
  }

  test.each([
    ['of early 2023', ''],
    ['that lacks what came after January 2021', TO_CHROME_88],
  ])('a member of a browser %s signs in and opens the main screens', async (_, missing) => {
    const page = await place.device();
    // An init script runs in each new document before the page's own scripts, so the built-ins are
    // missing again after every `goto` below.
    await page.addInitScript(missing);
    const faults = faultsOf(page);
    await signIn(page, DEMO_LOGINS[2]!.email, DEMO_PASSWORD);
    await button(page, 'Publier').waitFor();
    for (const address of await mainScreens()) {
      await page.goto(address);
      await page.getByRole('heading').first().waitFor();
      await settled(page);
      // An error screen may have a heading too, so waiting for one is not enough.
      expect(await page.getByText('Une erreur est survenue').count(), address).toBe(0);
    }
    expect(faults).toEqual([]);
  });

  test('closing the photo chooser without a photo leaves the form as it was', async () => {
    const person = await place.member();
    const page = await place.open(person, '/product-authenticity/capture');
    const choose = button(page, 'Importer une photo');
    // Listening starts before the click; otherwise the chooser could open before anyone waits for
    // it.
    const chooser = page.waitForEvent('filechooser');
    await choose.click();
    await chooser;
    expect(await choose.isDisabled()).toBe(true);
    // As the window does when the chooser has gone. This browser says nothing else.
    await page.evaluate(() => window.dispatchEvent(new Event('focus')));
    await expect.poll(() => choose.isDisabled()).toBe(false);
  });

  test('the field of a comment is as high as its text', async () => {
    const post = await idOf('select post_id as id from comments limit 1');
    const page = await place.open(await place.member(), `/post/${post}`);
    const field = page.getByRole('textbox', { name: 'Nouveau commentaire' });
    // Counts 22 pixels as a line and rounds, so small differences do not matter: 66 and 70 pixels
    // are both 3 lines.
    const lines = async () => Math.round((await field.boundingBox())!.height / 22);
    await expect.poll(lines).toBe(1);
    await field.fill('Un\ndeux\ntrois');
    await expect.poll(lines).toBe(3);
    // The field has to shrink again as well as grow.
    await field.fill('');
    await expect.poll(lines).toBe(1);
  });

  // Passed whole as the options of `getByRole`, while the last test uses only its pattern.
  const IS_TOO_OLD = { name: /^Ton navigateur est trop ancien/ };

  test('a browser that cannot read the code at all is said to be too old', async () => {
    const page = await place.device();
    // A syntax error keeps the whole script from running, as unknown syntax does in an old
    // browser. The route must be set before `goto`, or the real file is loaded.
    await page.route('**/packages-*.js', (route) => route.fulfill({ body: 'let a = ;' }));
    await page.goto('/');
    await page.getByRole('heading', IS_TOO_OLD).waitFor();
  });

  test('so is one that would show no photos', async () => {
    const page = await place.device();
    // Denies support for `aspect-ratio` alone and passes other questions on to the real function.
    // The braces keep `supports` out of the page's global names.
    await page.addInitScript(`{
      const supports = CSS.supports.bind(CSS);
      CSS.supports = (name, value) => name !== 'aspect-ratio' && supports(name, value);
    }`);
    await page.goto('/');
    await settled(page);
    // Compares the full list of headings, so the message must stand alone, with no heading of the
    // app beside it.
    expect(await page.getByRole('heading').allTextContents()).toEqual([
      expect.stringMatching(IS_TOO_OLD.name),
    ]);
  });
});
