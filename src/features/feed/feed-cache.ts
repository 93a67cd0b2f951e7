import { useSessionStore } from '#/core/session';
import { PERSONAL_KEY } from '#/core/sign-out';
import { storage } from '#/platform/storage';
import type { FeedPage } from './feed';

const STORAGE_KEY = `${PERSONAL_KEY}feedCache:v1`;

/** The first page of the last visit, kept on the device so that the feed can show it while it loads. */
interface FeedCache extends FeedPage {
  /** Who read it: it holds what others may not see. */
  owner: string;
  cachedAt: string;
}

export async function loadFeedCache(owner: string): Promise<FeedPage | null> {
  try {
    const cache: FeedCache | null = JSON.parse((await storage.getItem(STORAGE_KEY)) ?? 'null');
    return cache?.owner === owner && Array.isArray(cache.items) ? cache : null;
  } catch {
    return null;
  }
}

export async function saveFeedCache(owner: string, { items, next }: FeedPage): Promise<void> {
  // The person may have signed out while the page was loading.
  if (!useSessionStore.getState().session) return;
  const cache: FeedCache = { owner, cachedAt: new Date().toISOString(), items, next };
  await storage.setItem(STORAGE_KEY, JSON.stringify(cache)).catch(() => undefined);
}
