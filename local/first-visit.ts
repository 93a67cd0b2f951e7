import { existsSync } from 'node:fs';
import { chromium, type Page, type Request } from 'playwright-core';
import { inLines, LIMITS, type Weight, weighCode, weighFirstCode } from './code-weight.ts';
import { startBackend } from './server.ts';
import { webSite } from './site.ts';
import { webFolder } from './web-build.ts';

const CHROMIUM = process.env.CHROMIUM ?? '/usr/bin/chromium';

const FIRST = { start: '/', signin: '/signin' };

/** Opens a screen on a new device and weighs all that it loads. */
export async function weighVisit(page: Page, name: keyof typeof FIRST, site = ''): Promise<Weight> {
  const requests: Request[] = [];
  page.on('requestfinished', (request) => requests.push(request));
  // Keeps out what comes ahead of the next screen, however slow this machine is.
  await page.addInitScript(() => {
    const { connection } = navigator as unknown as { connection: object };
    Object.defineProperty(connection, 'saveData', { value: true });
  });
  await page.goto(site + FIRST[name]);
  await page.locator('#root h1').waitFor();
  // Pictures and fonts are asked for once the page shows.
  await page.waitForTimeout(1500);
  const parts = await Promise.all(
    requests.map(async (request) => ({
      name: new URL(request.url()).pathname.split('/').at(-1) || 'index.html',
      bytes: (await request.sizes()).responseBodySize,
    })),
  );
  return { name, bytes: parts.reduce((sum, { bytes }) => sum + bytes, 0), parts: inLines(parts) };
}

/** The network and processor of a cheap phone at the edge of a town. */
const SLOW = { latency: 400, downloadThroughput: 50_000, uploadThroughput: 50_000, offline: false };
const SLOWER_PROCESSOR = 5;

interface SlowVisit {
  /** Milliseconds until the first screen can be read. */
  readable: number;
  /** Milliseconds until the app has taken over. */
  ready: number;
  /** How much of the page moved by itself, as browsers reckon it: below 0.1 is good. */
  layoutShift: number;
}

async function timeSlowVisit(page: Page, address: string): Promise<SlowVisit> {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Network.emulateNetworkConditions', SLOW);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOWER_PROCESSOR });
  await page.addInitScript(() => {
    const times = { readable: 0, ready: 0, layoutShift: 0 };
    Object.assign(globalThis, { times });
    // No named functions here: the compiler would mark them with a helper that pages don't have.
    setInterval(() => {
      const heading = document.querySelector('h1');
      if (heading) times.readable ||= performance.now();
      if (heading?.closest('#root')) times.ready ||= performance.now();
    }, 50);
    new PerformanceObserver((list) => {
      for (const shift of list.getEntries()) {
        times.layoutShift += (shift as PerformanceEntry & { value: number }).value;
      }
    }).observe({ type: 'layout-shift', buffered: true });
  });
  await page.goto(address, { waitUntil: 'commit', timeout: 60_000 });
  await page.locator('#root h1').waitFor({ timeout: 60_000 });
  // The fonts and pictures of the page itself.
  await page.waitForTimeout(5000);
  return page.evaluate(() => {
    const { times } = globalThis as unknown as { times: SlowVisit };
    const painted = performance.getEntriesByName('first-contentful-paint')[0]?.startTime ?? 0;
    return { ...times, readable: Math.max(times.readable, painted) };
  });
}

const seconds = (ms: number) => `${(ms / 1000).toFixed(1)} s`;

function report(title: string, { name, bytes, parts }: Weight) {
  const tooMuch = bytes > LIMITS[name] ? `, MORE THAN THE ${LIMITS[name] / 1000} kB ALLOWED` : '';
  console.log(`\n${title} ${Math.round(bytes / 1000)} kB${tooMuch}:`);
  console.log(parts.slice(0, 8).join('\n'));
}

/** Prints what people load and how long they wait, and what it consists of. */
export async function reportWeights(): Promise<void> {
  await reportVisits();
  const [feed, update] = weighCode(webFolder);
  report('The feed, after signing in, loads', feed!);
  report('A release of one changed line is loaded again by at most', update!);
  console.log('\nThe code that every screen needs consists of about:');
  console.log(weighFirstCode(webFolder).slice(0, 16).join('\n'));
}

async function reportVisits(): Promise<void> {
  if (!existsSync(CHROMIUM)) {
    console.log('No browser at hand (set CHROMIUM): the first visits were not measured.');
    return;
  }
  const backend = await startBackend({ site: webSite() });
  const browser = await chromium.launch({ executablePath: CHROMIUM });
  const newPhone = () =>
    browser.newPage({ locale: 'fr-FR', viewport: { width: 390, height: 844 } });
  try {
    for (const [name, title] of [
      ['start', 'A first visit loads'],
      ['signin', 'The sign-in screen, opened first, loads'],
    ] as const) {
      report(title, await weighVisit(await newPhone(), name, backend.url));
      const slow = await timeSlowVisit(await newPhone(), backend.url + FIRST[name]);
      console.log(
        `On a slow phone it can be read after ${seconds(slow.readable)} and is complete after ` +
          `${seconds(slow.ready)}; layout shift ${slow.layoutShift.toFixed(3)}.`,
      );
    }
  } finally {
    await browser.close();
    await backend.close();
  }
}
