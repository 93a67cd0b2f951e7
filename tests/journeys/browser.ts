import {
  type Browser,
  type BrowserContext,
  type BrowserContextOptions,
  chromium,
  type Page,
} from 'playwright-core';
import { afterAll, afterEach, beforeAll, beforeEach } from 'vitest';
import type { RunningBackend, StartOptions } from '../../local/server.ts';
import { webSite } from '../../local/site.ts';
import { startTestBackend } from '../backend.ts';
import { makeMember, type Person } from '../person.ts';
import { rememberSession } from './device.ts';
import { watchWork, workOf } from './settled.ts';

export const PHONE = { width: 390, height: 844 };
export const WIDE = { width: 1280, height: 800 };

export interface Place {
  backend: RunningBackend;
  /** A browser of one person's own: a fresh device at phone size, in French. */
  device(options?: BrowserContextOptions): Promise<Page>;
  /** Somebody with a name, past the home screen's tour. */
  member(name?: string): Promise<Person>;
  /** The device of somebody who is signed in, and acts as this Page of theirs if one is given. */
  open(person: Person, address?: string, pageId?: string): Promise<Page>;
}

const launchBrowser = () =>
  chromium.launch({ executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium' });

/**
 * The running system for one file of journeys: a backend of its own that serves the web app, and
 * devices that are closed after each test. Set TRACE=1 to see what the pages print.
 */
export function openPlace(
  prepare?: (backend: RunningBackend) => Promise<void>,
  launch = launchBrowser,
): Place {
  let browser: Browser;
  const devices: BrowserContext[] = [];
  const place = {
    async device(options: BrowserContextOptions = {}) {
      const context = await browser.newContext({
        baseURL: place.backend.url,
        locale: 'fr-FR',
        viewport: PHONE,
        reducedMotion: 'reduce',
        ...options,
      });
      devices.push(context);
      const page = await context.newPage();
      page.setDefaultTimeout(30_000);
      watchWork(page);
      if (process.env.TRACE) {
        page.on('console', (message) => console.log(`[page] ${message.text()}`));
        page.on('pageerror', (error) => console.log(`[page] ${error.stack}`));
      }
      return page;
    },
    member: (name?: string) => makeMember(place.backend, name),
    async open(person: Person, address?: string, pageId?: string) {
      const page = await place.device();
      if (!pageId) {
        await rememberSession(page, person, address);
        return page;
      }
      await rememberSession(page, person);
      const { rows } = await place.backend.db.query(
        `select 'PAGE' as type, id as "pageId", name as "pageName", avatar_url as "pageAvatarUrl"
         from pages where id = $1`,
        [pageId],
      );
      await page.evaluate(
        (active) => localStorage.setItem('dedevav:activeIdentity', active),
        JSON.stringify(rows[0]),
      );
      await page.goto(address ?? '/');
      return page;
    },
  } as Place;
  async function begin(options: Pick<StartOptions, 'port' | 'jwtSecret'> = {}) {
    place.backend = await startTestBackend({ site: webSite(), ...options });
    await prepare?.(place.backend);
  }
  // A failed journey leaves half of its people behind: its second try would meet them.
  let left = false;
  beforeEach(async () => {
    if (!left) return;
    left = false;
    const { url, jwtSecret } = place.backend;
    await place.backend.close();
    await begin({ port: Number(new URL(url).port), jwtSecret });
  });
  beforeAll(async () => {
    await begin();
    browser = await launch();
  });
  afterEach(async ({ task }) => {
    left = task.result?.state === 'fail';
    for (const device of devices.splice(0)) {
      if (task.result?.state === 'fail') await tellState(device);
      await device.close();
    }
  });
  afterAll(async () => {
    await browser?.close();
    await place.backend?.close();
  });
  return place;
}

/** What a failed journey had on its screens. */
async function tellState(device: BrowserContext): Promise<void> {
  for (const page of device.pages()) {
    const text = await page.locator('body').innerText({ timeout: 5000 }).catch(String);
    console.log(`${page.url()} showed:\n${text}\nIt waited for: ${workOf(page) || 'nothing'}`);
  }
}

/** A button by its whole name. */
export const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

export const press = (page: Page, name: string) => button(page, name).click();

/** Chooses one of a few values. */
export const pick = (page: Page, name: string) =>
  page.getByRole('radio', { name, exact: true }).click();

/** Holds requests back, as a slow network does, until the returned function is called. */
export async function holdBack(page: Page, address: string): Promise<() => void> {
  let letGo = () => {};
  const go = new Promise<void>((resolve) => {
    letGo = resolve;
  });
  await page.route(address, async (route) => {
    await go;
    await route.continue();
  });
  return letGo;
}

/** The controls of a page that have no name or are smaller than a finger. */
export const faultyControls = (page: Page) =>
  page
    .locator('button, [role=button], [role=tab], [role=switch], [role=link]')
    .filter({ visible: true })
    .evaluateAll((all) =>
      all
        .map((it) => {
          const { width, height } = it.getBoundingClientRect();
          const name = it.getAttribute('aria-label') ?? it.textContent;
          return { name, width: Math.round(width), height: Math.round(height) };
        })
        .filter(({ name, width, height }) => !name || width < 44 || height < 44),
    );

/** Plain photos to hand to a file chooser. */
export async function drawPhotos(page: Page, count: number) {
  const images = await page.evaluate((count) => {
    const canvas = document.createElement('canvas');
    canvas.width = 600;
    canvas.height = 400;
    const context = canvas.getContext('2d')!;
    return Array.from({ length: count }, (_, i) => {
      context.fillStyle = `hsl(${i * 60} 70% 60%)`;
      context.fillRect(0, 0, 600, 400);
      return canvas.toDataURL('image/jpeg').split(',')[1]!;
    });
  }, count);
  return images.map((data, i) => ({
    name: `${i}.jpg`,
    mimeType: 'image/jpeg',
    buffer: Buffer.from(data, 'base64'),
  }));
}
