import { type InfiniteData, useInfiniteQuery, useQueryClient } from '@tanstack/react-query';
import { Dimensions } from 'react-native';
import { create } from 'zustand';
import type { ActiveActor } from '#/core/actor';
import { queryClient } from '#/core/query';
import { prefetchImages } from '#/ui/CachedImage';
import { resolveStoredImageUrl } from '#/ui/media/stored-media';
import { spacing, webContentMaxWidth } from '#/ui/tokens';
import type { FullPost } from '../posts/posts';
import { type FeedItem, type FeedPage, feedItemKey, fetchFeedPage } from './feed';
import { loadFeedCache, saveFeedCache } from './feed-cache';
import type { FeedPosition } from './feed-merge';

type FeedData = InfiniteData<FeedPage, FeedPosition | null>;

const PREFETCHED_PHOTOS = 12;

/** How often the feed was restarted: it is drawn anew each time, and so stands at its top. */
export const useFeedStarts = create(() => ({ count: 0 }));

/** Shows the feed from its top, with what was just published. */
export function restartFeed(): void {
  useFeedStarts.setState(({ count }) => ({ count: count + 1 }));
  void queryClient.resetQueries({ queryKey: ['feed'] });
}

const changeFeeds = (next: (item: FeedItem) => FeedItem[]) =>
  queryClient.setQueriesData<FeedData>(
    { queryKey: ['feed'] },
    (data) => data && mapItems(next)(data),
  );

/** Changes a post in the feed, also while another screen lies over it. */
export const updatePostInFeed = (postId: string, update: (post: FullPost) => FullPost) =>
  void changeFeeds((item) => [item.post.id === postId ? withPost(item, update) : item]);

export const removePostFromFeed = (postId: string) =>
  void changeFeeds((item) => (item.post.id === postId ? [] : [item]));

export function findPostInFeed(postId: string): FullPost | undefined {
  return queryClient
    .getQueriesData<FeedData>({ queryKey: ['feed'] })
    .flatMap(([, data]) => itemsOf(data))
    .find(({ post }) => post.id === postId)?.post;
}

/** The home feed as the acting identity reads it. `owner` names the account and that identity. */
export function useFeed(actor: ActiveActor, owner: string) {
  const client = useQueryClient();
  const queryKey = ['feed', owner];
  const change = (next: (data: FeedData) => FeedData) =>
    client.setQueryData<FeedData>(queryKey, (data) => data && next(data));

  const fetchFirstPage = async () => {
    const loading = fetchFeedPage(null, actor);
    loading.catch(() => undefined);
    // After a restart the person waits for what is new, and the device has only the old.
    if (!client.getQueryData(queryKey) && useFeedStarts.getState().count === 0) {
      const cached = await loadFeedCache(owner);
      if (cached) client.setQueryData<FeedData>(queryKey, { pages: [cached], pageParams: [null] });
    }
    const page = await loading;
    // Without the query, its person has left meanwhile: nothing of theirs goes back on the device.
    const isWanted = client.getQueryState(queryKey) !== undefined;
    if (page.items.length > 0 && isWanted) void saveFeedCache(owner, page);
    void prefetchImages(page.items.flatMap(photosOf).slice(0, PREFETCHED_PHOTOS));
    return page;
  };

  const query = useInfiniteQuery({
    queryKey,
    initialPageParam: null as FeedPosition | null,
    queryFn: ({ pageParam }) => (pageParam ? fetchFeedPage(pageParam, actor) : fetchFirstPage()),
    getNextPageParam: (page) => page.next,
    // A reload asks for every page that is there: `reload` decides when, and leaves only the first.
    staleTime: Number.POSITIVE_INFINITY,
    refetchOnReconnect: false,
    // The device keeps the first page; more than that is not worth its memory once unseen.
    gcTime: 0,
    structuralSharing: false,
  });

  return {
    query,
    items: itemsOf(query.data),
    reload: () => {
      change(({ pages, pageParams }) => ({
        pages: pages.slice(0, 1),
        pageParams: pageParams.slice(0, 1),
      }));
      return query.refetch();
    },
  };
}

/** A post's photos with the width that its card gives them: two stand side by side. */
function photosOf({ post: { media } }: FeedItem) {
  const column = Math.min(Dimensions.get('window').width, webContentMaxWidth) - 4 * spacing.md;
  const width = media.length === 1 ? column : column / 2;
  return media.map(({ url }) => ({ address: resolveStoredImageUrl(url), width }));
}

/** What lies in several pages shows where it stood first. */
function itemsOf(data: FeedData | undefined): FeedItem[] {
  const items = new Map<string, FeedItem>();
  for (const item of data?.pages.flatMap((page) => page.items) ?? []) {
    const key = feedItemKey(item);
    if (!items.has(key)) items.set(key, item);
  }
  return [...items.values()];
}

const withPost = (item: FeedItem, update: (post: FullPost) => FullPost): FeedItem => ({
  ...item,
  post: update(item.post),
});

const mapItems =
  (next: (item: FeedItem) => FeedItem[]) =>
  (data: FeedData): FeedData => ({
    ...data,
    pages: data.pages.map((page) => ({ ...page, items: page.items.flatMap(next) })),
  });
