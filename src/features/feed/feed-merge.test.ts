/*
 * Checks how reposts are mixed into pages of posts, and that a post's view is counted once. The
 * helpers name each post and repost after its minute, so an expected order such as `s40 p30` can
 * be read as times. No network is involved: rows and shares are built by hand, and positions start
 * from `startOfFeed`.
 */
import { describe, expect, it } from 'vitest';
import type { Share } from '#/features/posts/shares';
import { mergeFeed, startOfFeed } from './feed-merge';
import { createViewTracker } from './view-tracker';

/**
 * Two digits for each minute, because `mergeFeed` compares the times as strings: "05" sorts before
 * "10", a bare "5" would not.
 */
const at = (minute: number) => `2026-03-01T10:${String(minute).padStart(2, '0')}:00+00:00`;
const rows = (...minutes: number[]) =>
  minutes.map((minute) => ({
    id: `p${minute}`,
    created_at: at(minute),
    next_cursor: `c${minute}`,
  }));
/**
 * The cast is enough here, since `mergeFeed` reads only the time and the tests only the id.
 */
const share = (minute: number) => ({ id: `s${minute}`, created_at: at(minute) }) as Share;
const fifteen = rows(...Array.from({ length: 15 }, (_, i) => 50 - i));

const names = ({ items }: ReturnType<typeof mergeFeed>) =>
  items.map((item) => (item.kind === 'post' ? item.row.id : item.share.id)).join(' ');

describe('mixing reposts into the feed', () => {
  it('puts each before the first post that is not newer', () => {
    const page = mergeFeed(rows(30, 20, 10), [share(40), share(20), share(5)], startOfFeed(100));
    expect(names(page)).toBe('s40 p30 s20 p20 p10 s5');
    expect(page.next).toBeNull();
  });

  // Of 17 items 15 fit: two reposts and the posts from 50 down to 38. Posts 37 and 36 are left for
  // the next page, hence the cursor `c38`.
  it('goes on from the last that fitted', () => {
    const page = mergeFeed(fifteen, [share(49), share(48)], startOfFeed(100));
    expect(page.items).toHaveLength(15);
    expect(page.next).toMatchObject({
      postsCursor: 'c38',
      sharesCursor: at(48),
      totalItems: 15,
      totalReposts: 2,
    });
  });

  // At 50 per cent `s40` would be 1 of 1 and is passed over; after `p30`, `s20` is 1 of 2 and just
  // fits.
  it.each([
    [0, 'p30'],
    [-1, 'p30'],
    [50, 'p30 s20'],
  ])('keeps them to %s per cent', (percent, expected) => {
    expect(names(mergeFeed(rows(30), [share(40), share(20)], startOfFeed(percent)))).toBe(expected);
  });

  // 1/34 is the first share under 0.03, but these reposts are offered only before or after a
  // page's 15 posts. On the third page `s1` would be the 46th item and is cut off as the 16th of
  // its page; `s59` then opens the fourth page in that place.
  it('counts over the pages: at three per cent the first comes as the 34th item', () => {
    let position = startOfFeed(3);
    const places: number[] = [];
    for (let page = 0; page < 4; page++) {
      const { items, next } = mergeFeed(fifteen, [share(59), share(1)], position);
      for (const [i, item] of items.entries()) {
        if (item.kind === 'repost') places.push(position.totalItems + i + 1);
      }
      position = next!;
    }
    expect(places).toEqual([46]);
  });

  // Fourteen rows alone would mean the end, but 16 items were placed and `p17` was cut off, so
  // there must be a next page.
  it('keeps the oldest posts that reposts push off the last page', () => {
    const last = rows(...Array.from({ length: 14 }, (_, i) => 30 - i));
    const { items, next } = mergeFeed(last, [share(40), share(39)], startOfFeed(100));
    expect([items.length, next?.postsCursor]).toEqual([15, 'c18']);
  });

  it('ends with a page that has nothing', () => {
    expect(mergeFeed([], [], startOfFeed(3))).toEqual({ items: [], next: null });
  });
});

// Positions are looked up in the list given to `takeNew`. With a new post in front, 0 to 3 mean
// new, a, b and c, and only the first was not counted before.
it('counts a post once, however often and in whatever way it is in view', () => {
  const tracker = createViewTracker();
  const posts = ['a', 'b', 'c', 'd'];
  tracker.see(0, [0, 1]);
  tracker.see(1, [1, 2]);
  expect(tracker.takeNew(posts)).toEqual(['a', 'b', 'c']);
  tracker.see(0, []);
  tracker.see(0, [0, 3]);
  expect(tracker.takeNew(posts)).toEqual(['d']);
  expect(tracker.takeNew(['new', ...posts]), 'after a refresh').toEqual(['new']);
});
