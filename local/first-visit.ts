import { existsSync } from 'node:fs';
import { chromium, type Page, type Request } from 'playwright-core';
import { startBackend } from './server.ts';
import { webSite } from './site.ts';

const CHROMIUM = process.env.CHROMIUM ?? '/usr/bin/chromium';

export interface FirstVisit {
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

/** Prints what a stranger's phone loads, where there is a browser to measure it in. */
export async function reportFirstVisit(): Promise<void> {
  if (!existsSync(CHROMIUM)) {
    console.log('No browser at hand (set CHROMIUM): the first visit was not measured.');
    return;
  }
  const backend = await startBackend({ site: webSite() });
  const browser = await chromium.launch({ executablePath: CHROMIUM });
  try {
    const page = await browser.newPage({ locale: 'fr-FR', viewport: { width: 390, height: 844 } });
    const { bytes, parts } = await weighFirstVisit(page, backend.url);
    console.log(
      `A first visit loads ${Math.round(bytes / 1000)} kB:\n${parts.slice(0, 8).join('\n')}`,
    );
  } finally {
    await browser.close();
    await backend.close();
  }
}
