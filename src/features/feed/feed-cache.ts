import { useSessionStore } from '#/core/session';
import { PERSONAL_KEY } from '#/core/sign-out';
import { storage } from '#/platform/storage';

const STORAGE_KEY = `${PERSONAL_KEY}feedCache:v1`;

interface Page {
  items: unknown[];
  next: unknown;
}

/** The first page of the last visit, kept on the device so that the feed can show it while it loads. */
interface FeedCache extends Page {
  /** Who read it: it holds what others may not see. */
  owner: string;
  cachedAt: string;
}

async function read(): Promise<FeedCache | null> {
  try {
    const cache: FeedCache | null = JSON.parse((await storage.getItem(STORAGE_KEY)) ?? 'null');
    return Array.isArray(cache?.items) ? cache : null;
  } catch {
    return null;
  }
}

const forget = () => storage.removeItem(STORAGE_KEY).catch(() => undefined);

async function write(cache: FeedCache): Promise<void> {
  // The person may have signed out while the page was loading.
  if (!useSessionStore.getState().session) return;
  if (cache.items.length === 0) await forget();
  else await storage.setItem(STORAGE_KEY, JSON.stringify(cache)).catch(() => undefined);
}

let last: Promise<void> = Promise.resolve();
/** One after the other: a change would be lost to another that read before it. */
const inTurn = (work: () => Promise<void>) => {
  last = last.then(work);
  return last;
};

export async function loadFeedCache<P extends Page>(owner: string): Promise<P | null> {
  await last;
  const cache = await read();
  return cache?.owner === owner ? (cache as Page as P) : null;
}

export const saveFeedCache = (owner: string, { items, next }: Page) =>
  inTurn(() => write({ owner, cachedAt: new Date().toISOString(), items, next }));

/** What the device kept may show what its reader wants to see no longer. */
export const forgetFeedCache = () => inTurn(forget);

/** Changes what is kept: a post that was deleted would be back at the next visit. */
export const changeFeedCache = (change: (items: unknown[]) => unknown[]) =>
  inTurn(async () => {
    const cache = await read();
    const items = cache && change(cache.items);
    if (cache && items && items !== cache.items) await write({ ...cache, items });
  });
