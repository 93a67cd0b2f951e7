import { useInfiniteQuery } from '@tanstack/react-query';
import { create } from 'zustand';
import type { ActiveActor } from '#/core/actor';
import { type FeedItem, type FeedPage, feedItemKey } from './feed';
import { feedQuery, reloadFeed } from './feed-query';

/** How often the feed was restarted: it is drawn anew each time, and so stands at its top. */
export const useFeedStarts = create(() => ({ count: 0 }));

/** Shows the feed from its top, with what was just published. */
export function restartFeed(actor: ActiveActor): void {
  useFeedStarts.setState(({ count }) => ({ count: count + 1 }));
  void reloadFeed(actor);
}

export function useFeed(actor: ActiveActor) {
  const query = useInfiniteQuery(feedQuery(actor));
  return { query, items: itemsOf(query.data?.pages) };
}

/** Posts that are in several pages are shown once, at their first place. */
function itemsOf(pages: FeedPage[] = []): FeedItem[] {
  const items = new Map<string, FeedItem>();
  for (const item of pages.flatMap((page) => page.items)) {
    const key = feedItemKey(item);
    if (!items.has(key)) items.set(key, item);
  }
  return [...items.values()];
}
