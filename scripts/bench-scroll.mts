// How smoothly a slow phone scrolls the home feed: npx tsx scripts/bench-scroll.mts
import { chromium } from 'playwright-core';
import { webSite } from '../local/site.ts';
import { buildWeb } from '../local/web-build.ts';
import { startTestBackend } from '../tests/backend.ts';
import { rememberSession } from '../tests/journeys/device.ts';
import { makeMember } from '../tests/person.ts';

const POSTS = 1000;
/**
 * Shares no factor with the 7 in the insert below, so n * 7 % 40 passes through all forty authors
 * before it repeats. Each gets 25 of the 1,000 posts, and neighbours have different authors.
 */
const AUTHORS = 40;
const SLOWER_PROCESSOR = 4;
const ROUNDS = 4;

await buildWeb();
const backend = await startTestBackend({ site: webSite() });
const authors = await Promise.all(
  Array.from({ length: AUTHORS }, (_, n) => makeMember(backend, `Membre ${n}`)),
);
await backend.db.query(
  `insert into posts (author_account_id, type, body, visibility)
   select ($1::uuid[])[1 + n * 7 % $2::integer], 'TEXT', 'Récit ' || n || repeat(' et la suite', n % 12), 'MEMBERS'
   from generate_series(1, $3::integer) n`,
  [authors.map(({ id }) => id), AUTHORS, POSTS],
);

const browser = await chromium.launch({
  executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium',
});
for (let round = 0; round < ROUNDS; round++) {
  const phone = { baseURL: backend.url, viewport: { width: 390, height: 844 } };
  // A page made straight from the browser has a context of its own, so a round starts without the
  // storage and cache of the one before.
  const page = await browser.newPage(phone);
  await rememberSession(page, authors[0]!);
  await page
    .getByText(/^Récit/)
    .first()
    .waitFor();
  // What the app still loads after its first screen is not scrolling.
  await page.waitForTimeout(5000);
  const devtools = await page.context().newCDPSession(page);
  // Set after the first screen has loaded, so the slowdown bears on the scrolling and not on the
  // wait above.
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOWER_PROCESSOR });
  // As text: the compiler would mark named functions with a helper that pages don't have.
  await page.evaluate(`{
    let last = performance.now();
    frames = [];
    const next = () => { const now = performance.now(); frames.push(now - last); last = now; requestAnimationFrame(next); };
    requestAnimationFrame(next);
  }`);
  // Wheel events go to what lies under the pointer, so it is first put near the middle of the 390
  // by 844 screen.
  await page.mouse.move(200, 400);
  // Up to 150,000 pixels in steps of 250, with at least 36 seconds of pauses in all.
  for (let turn = 0; turn < 600; turn++) {
    await page.mouse.wheel(0, 250);
    await page.waitForTimeout(60);
  }
  // The script above assigned `frames` without declaring it, which made it a global that a later
  // evaluate can read by name. Sorted from the longest down, for the slice below.
  const frames = (await page.evaluate<number[]>('frames')).sort((a, b) => b - a);
  const longest = frames.slice(0, 8).map(Math.round).join(' ');
  // At 60 frames a second one takes about 16.7 ms, so above 50 ms at least three have gone by.
  const long = frames.filter((ms) => ms > 50).length;
  console.log(`longest frames: ${longest} ms; ${long} of ${frames.length} above 50 ms`);
  await page.close();
}
await browser.close();
await backend.close();
// Ends the process even if something opened above would still keep it running.
process.exit(0);
