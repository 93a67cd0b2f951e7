import type { Page, Request, WebSocket } from 'playwright-core';

/** As long as the app gathers changes before it reads them, and a little more. */
const QUIET_MS = 700;

const PATIENCE_MS = 60_000;

interface Work {
  /** What the page waits for: replies, and live channels that are opening. */
  pending: Map<unknown, string>;
  lastChange: number;
}

const works = new WeakMap<Page, Work>();

/** Follows what the page asks of the network, for `settled`. */
export function watchWork(page: Page): void {
  const work: Work = { pending: new Map(), lastChange: Date.now() };
  works.set(page, work);
  const begin = (key: unknown, name: string) => {
    work.pending.set(key, name);
    work.lastChange = Date.now();
  };
  const end = (key: unknown) => {
    if (work.pending.delete(key)) work.lastChange = Date.now();
  };
  page.on('request', (request: Request) => begin(request, request.url()));
  page.on('requestfinished', end);
  page.on('requestfailed', end);
  page.on('websocket', (socket: WebSocket) => {
    const joining = new Set<string>();
    // It is opened for a channel, which joins as soon as it can.
    begin(socket, socket.url());
    socket.on('framesent', ({ payload }) => {
      const [, ref, topic, event] = read(payload);
      if (event !== 'phx_join') return;
      joining.add(`${topic} ${ref}`);
      begin(`${topic} ${ref}`, topic);
      end(socket);
    });
    socket.on('framereceived', ({ payload }) => {
      const [, ref, topic, event] = read(payload);
      if (event === 'phx_reply') end(`${topic} ${ref}`);
    });
    socket.on('close', () => {
      for (const key of [socket, ...joining]) end(key);
    });
  });
}

/** What the page waits for at the moment, in words. */
export const workOf = (page: Page) => [...works.get(page)!.pending.values()].join(', ');

const read = (payload: string | Buffer): [string, string, string, string] =>
  typeof payload === 'string' ? JSON.parse(payload) : ['', '', '', ''];

/**
 * Waits until the page rests: it has its replies, hears of changes as they happen, and has drawn
 * what it knows. For what must hold, or not appear, once everything has come in, and before the
 * browser's own back: a screen shows an instant before it stands in the history.
 */
export async function settled(page: Page): Promise<void> {
  const work = works.get(page)!;
  const start = Date.now();
  for (;;) {
    // A busy page has yet to send what it is about to ask for.
    await page
      .evaluate(() => new Promise((done) => requestIdleCallback(done, { timeout: 5000 })))
      // A page that is being left is asked again as the next one.
      .catch(() => undefined);
    const quietSince = Math.max(start, work.lastChange);
    const rest = work.pending.size > 0 ? QUIET_MS : quietSince + QUIET_MS - Date.now();
    if (rest <= 0) return;
    if (Date.now() > start + PATIENCE_MS) {
      throw new Error(`The page still waits for ${workOf(page)}`);
    }
    await page.waitForTimeout(Math.min(rest, 100));
  }
}
