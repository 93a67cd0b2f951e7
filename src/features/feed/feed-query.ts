import { infiniteQueryOptions } from '@tanstack/react-query';
import { Dimensions } from 'react-native';
import { type ActiveActor, actorKey } from '#/core/actor';
import { queryClient } from '#/core/query';
import { prefetchImages } from '#/ui/CachedImage';
import { resolveStoredImageUrl } from '#/ui/media/stored-media';
import { spacing, webContentMaxWidth } from '#/ui/tokens';
import { type FeedItem, type FeedPage, fetchFeedPage } from './feed';
import { loadFeedCache, saveFeedCache } from './feed-cache';
import type { FeedPosition } from './feed-merge';

const PREFETCHED_PHOTOS = 12;

/** The home feed as the acting identity reads it. */
export const feedQuery = (actor: ActiveActor) =>
  infiniteQueryOptions({
    queryKey: ['posts', 'feed', actorKey(actor)],
    initialPageParam: null as FeedPosition | null,
    queryFn: ({ pageParam }) =>
      pageParam ? fetchFeedPage(pageParam, actor) : fetchFirstPage(actor),
    getNextPageParam: (page) => page.next,
    // Only `reloadFeed` reads it again, and then only the first page.
    staleTime: Number.POSITIVE_INFINITY,
    refetchOnReconnect: false,
    // The device keeps the first page; more than that is not worth its memory once unseen.
    gcTime: 0,
    structuralSharing: false,
  });

async function fetchFirstPage(actor: ActiveActor): Promise<FeedPage> {
  const { queryKey } = feedQuery(actor);
  const owner = actorKey(actor);
  const loading = fetchFeedPage(null, actor);
  loading.catch(() => undefined);
  if (!queryClient.getQueryData(queryKey)) {
    const cached = await loadFeedCache<FeedPage>(owner);
    if (cached) queryClient.setQueryData(queryKey, { pages: [cached], pageParams: [null] });
  }
  const page = await loading;
  // Once it is shown, with what was changed while it loaded. The query is gone if the person signed out meanwhile:
  // then nothing of theirs may be stored.
  setTimeout(() => {
    const shown = queryClient.getQueryData(queryKey)?.pages[0];
    // An empty one, too: what was there has been deleted.
    if (shown) void saveFeedCache(owner, shown);
  });
  void prefetchImages(page.items.flatMap(photosOf).slice(0, PREFETCHED_PHOTOS));
  return page;
}

/** Reads the feed from its newest post; what was read before stays until the new page is there. */
export async function reloadFeed(actor: ActiveActor): Promise<void> {
  const query = feedQuery(actor);
  // `fetchInfiniteQuery` would join a load of the next page that is under way.
  await queryClient.cancelQueries(query);
  // The screen shows a failure.
  await queryClient.fetchInfiniteQuery({ ...query, pages: 1, staleTime: 0 }).catch(() => undefined);
}

/** A post's photos with the width that its card gives them: two stand side by side. */
function photosOf({ post: { media } }: FeedItem) {
  const column = Math.min(Dimensions.get('window').width, webContentMaxWidth) - 4 * spacing.md;
  const width = media.length === 1 ? column : column / 2;
  return media
    .filter(({ moderation_action }) => !moderation_action?.includes('MASK'))
    .map(({ url }) => ({ address: resolveStoredImageUrl(url), width }));
}
