import { existsSync } from 'node:fs';
import { chromium, type Page, type Request } from 'playwright-core';
import { startBackend } from './server.ts';
import { webSite } from './site.ts';

const CHROMIUM = process.env.CHROMIUM ?? '/usr/bin/chromium';

interface FirstVisit {
  /** As they came over the network: compressed. */
  bytes: number;
  /** What was loaded, the largest first. */
  parts: string[];
}

/** Opens the start page on a new device and weighs all that it loads. */
export async function weighFirstVisit(page: Page, address: string): Promise<FirstVisit> {
  const requests: Request[] = [];
  page.on('requestfinished', (request) => requests.push(request));
  await page.goto(address);
  await page.getByRole('heading', { level: 1 }).waitFor();
  // Pictures and fonts are asked for once the page shows.
  await page.waitForTimeout(1500);
  await page.waitForLoadState('networkidle');
  const parts = await Promise.all(
    requests.map(async (request) => ({
      path: new URL(request.url()).pathname,
      bytes: (await request.sizes()).responseBodySize,
    })),
  );
  parts.sort((a, b) => b.bytes - a.bytes);
  return {
    bytes: parts.reduce((sum, part) => sum + part.bytes, 0),
    parts: parts.map(
      ({ path, bytes }) => `${String(Math.round(bytes / 1000)).padStart(5)} kB  ${path}`,
    ),
  };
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

/** Prints what a stranger's phone loads, where there is a browser to measure it in. */
export async function reportFirstVisit(): Promise<void> {
  if (!existsSync(CHROMIUM)) {
    console.log('No browser at hand (set CHROMIUM): the first visit was not measured.');
    return;
  }
  const backend = await startBackend({ site: webSite() });
  const browser = await chromium.launch({ executablePath: CHROMIUM });
  const newPhone = () =>
    browser.newPage({ locale: 'fr-FR', viewport: { width: 390, height: 844 } });
  try {
    const page = await newPhone();
    const { bytes, parts } = await weighFirstVisit(page, backend.url);
    console.log(
      `A first visit loads ${Math.round(bytes / 1000)} kB:\n${parts.slice(0, 8).join('\n')}`,
    );
    const slow = await timeSlowVisit(await newPhone(), backend.url);
    console.log(
      `On a slow phone it can be read after ${seconds(slow.readable)} and is complete after ` +
        `${seconds(slow.ready)}; layout shift ${slow.layoutShift.toFixed(3)}.`,
    );
  } finally {
    await browser.close();
    await backend.close();
  }
}
