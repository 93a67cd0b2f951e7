import type { Share } from '#/features/posts/shares';

export const PAGE_SIZE = 15;

/** Where the next page goes on, and how many reposts there were so far. */
export interface FeedPosition {
  postsCursor: string | null;
  sharesCursor: string | null;
  totalItems: number;
  totalReposts: number;
  /** The largest share of reposts among the items, in per cent. */
  repostPercent: number;
}

export const startOfFeed = (repostPercent: number): FeedPosition => ({
  postsCursor: null,
  sharesCursor: null,
  totalItems: 0,
  totalReposts: 0,
  repostPercent,
});

interface FeedRow {
  id: string;
  created_at: string;
  next_cursor: string | null;
}

type Placed<R extends FeedRow> = { kind: 'post'; row: R } | { kind: 'repost'; share: Share };

/**
 * Mixes reposts, newest first, into a page of posts: each before the first post that is not newer, as long as
 * there are few enough of them. Posts that no longer fit come again with the next page.
 */
export function mergeFeed<R extends FeedRow>(rows: R[], shares: Share[], from: FeedPosition) {
  const placed: Placed<R>[] = [];
  let { totalItems, totalReposts } = from;
  const waiting = [...shares];

  const placeReposts = (until: string) => {
    while (waiting[0] && waiting[0].created_at >= until) {
      const share = waiting.shift()!;
      if ((totalReposts + 1) / (totalItems + 1) > from.repostPercent / 100) continue;
      placed.push({ kind: 'repost', share });
      totalItems += 1;
      totalReposts += 1;
    }
  };
  for (const row of rows) {
    placeReposts(row.created_at);
    placed.push({ kind: 'post', row });
    totalItems += 1;
  }
  placeReposts('');

  const items = placed.slice(0, PAGE_SIZE);
  const next = { ...from };
  for (const item of items) {
    next.totalItems += 1;
    if (item.kind === 'post') {
      next.postsCursor = item.row.next_cursor ?? next.postsCursor;
    } else {
      next.totalReposts += 1;
      next.sharesCursor = item.share.created_at;
    }
  }
  const isCut = placed.length > items.length;
  const hasMore =
    isCut || (items.length > 0 && (rows.length === PAGE_SIZE || shares.length === PAGE_SIZE));
  return { items, next: hasMore ? next : null };
}
