import { afterEach, expect, test, vi } from 'vitest';
import { queryClient } from '#/core/query';
import { withPostReaction } from '#/features/reactions/reaction-counts';
import { changePost, findPost, removePost } from './post-changes';
import type { FullPost } from './posts';

vi.mock('#/platform/lifecycle', () => ({
  connectQueriesToDevice() {},
  refreshTokensInFront() {},
}));

const post = (id: string, like_count = 0) =>
  ({
    id,
    body: id,
    media: [],
    engagement: { like_count, my_reaction: null },
  }) as unknown as FullPost;
const feed = (...posts: FullPost[]) => ({
  pages: [{ items: posts.map((it) => ({ kind: 'post', post: it })), next: null }],
  pageParams: [null],
});
const FEED = ['posts', 'feed'];
const ONE = ['posts', 'one', 'a'];
const like = <P extends Pick<FullPost, 'engagement'>>(shown: P): P => ({
  ...shown,
  engagement: withPostReaction(shown.engagement, 'LIKE'),
});
const likesInFeed = () =>
  queryClient
    .getQueryData<ReturnType<typeof feed>>(FEED)
    ?.pages.flatMap(({ items }) => items.map((it) => it.post.engagement.like_count));

/** A load that ends when told to. */
function load(queryKey: string[]) {
  let end = (_: unknown) => {};
  const queryFn = () => new Promise((resolve) => (end = resolve));
  const done = queryClient.fetchQuery({ queryKey, queryFn, staleTime: 0 });
  return (data: unknown) => {
    end(data);
    return done;
  };
}

afterEach(() => queryClient.clear());

test('a change shows in every list, and a removed post takes its repost along', () => {
  queryClient.setQueryData(FEED, feed(post('a'), post('b')));
  queryClient.setQueryData(ONE, post('a'));
  queryClient.setQueryData(['posts', 'grid'], [{ id: 'a' }, { id: 'b' }]);
  changePost('a', like);
  expect(likesInFeed()).toEqual([1, 0]);
  expect(queryClient.getQueryData<FullPost>(ONE)?.engagement.like_count).toBe(1);
  expect(findPost('b')?.body).toBe('b');
  removePost('a');
  expect(queryClient.getQueryData(FEED)).toEqual(feed(post('b')));
  expect(queryClient.getQueryData(ONE)).toBeNull();
  expect(queryClient.getQueryData(['posts', 'grid'])).toEqual([{ id: 'b' }]);
});

test.each([0, 1])('what was read before a change, with %i likes, shows it once', async (stored) => {
  queryClient.setQueryData(FEED, feed(post('a'), post('b')));
  const finish = load(FEED);
  changePost('a', like);
  removePost('b');
  const fresh = post('a', stored);
  if (stored) fresh.engagement.my_reaction = 'LIKE';
  await finish(feed(fresh, post('b')));
  expect(likesInFeed()).toEqual([1]);
});

test('a load that begins while a change is being stored shows it, a later one what is stored', async () => {
  queryClient.setQueryData(FEED, feed(post('a')));
  let stored = () => {};
  changePost('a', like, new Promise<void>((resolve) => (stored = resolve)));
  await load(FEED)(feed(post('a')));
  expect(likesInFeed()).toEqual([1]);
  stored();
  await Promise.resolve();
  await load(FEED)(feed(post('a')));
  expect(likesInFeed()).toEqual([0]);
});
