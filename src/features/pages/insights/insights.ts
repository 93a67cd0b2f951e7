/*
 * Defines the types of events with their looks, and the two queries that read a Page's events and
 * their counts. Both build their common arguments with filterOf, so list and counts obey the same
 * search, dates and time zone; only the list adds types, order and page. Their keys share the
 * beginning 'insights' and page id, by which one invalidation reaches both.
 */
import { keepPreviousData, queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import type { Database } from '#/core/database.gen';
import { unwrap } from '#/core/errors';
import type { DateRange } from '#/ui/date-range';
import type { IconName } from '#/ui/Icon';
import type { ColorRole } from '#/ui/theme';

type Procedures = Database['public']['Functions'];
export type RtInsightsEvent = Procedures['get_page_rt_insights_events']['Returns'][number];
/**
 * Derived from the database types, so a type added there fails the `satisfies` check below until
 * it has an icon and a colour.
 */
export type RtInsightsEventType = RtInsightsEvent['event_type'];

/** How each type of event looks, in the order of the filters. */
export const RT_INSIGHTS_EVENT_TYPES = {
  PRODUCT_VIEW: ['eye-outline', 'info'],
  AUTHENTICITY_MATCH: ['shield-checkmark-outline', 'primary'],
  CART_ADD: ['cart-outline', 'success'],
  CART_REMOVE: ['remove-circle-outline', 'danger'],
  BOOKMARK_ADD: ['heart-outline', 'warning'],
  BOOKMARK_REMOVE: ['heart-dislike-outline', 'brown'],
  SELLER_CONTACT: ['chatbubble-outline', 'violet'],
  PAGE_VIEW: ['person-circle-outline', 'teal'],
  SHOP_VIEW: ['storefront-outline', 'slate'],
} as const satisfies Record<RtInsightsEventType, [IconName, ColorRole]>;

/**
 * Object.keys is typed as plain strings; the cast holds because `satisfies` admits no other keys.
 */
export const EVENT_TYPES = Object.keys(RT_INSIGHTS_EVENT_TYPES) as RtInsightsEventType[];

interface InsightsFilter {
  search: string;
  dates: DateRange;
}

/**
 * `page` counts from 1.
 */
interface InsightsPage extends InsightsFilter {
  types: readonly RtInsightsEventType[];
  oldestFirst: boolean;
  page: number;
  size: number;
}

/** The device's time zone, in which a day of the filter begins and ends; none when it tells none. */
function teamTimeZone(): string | undefined {
  try {
    return Intl.DateTimeFormat().resolvedOptions().timeZone || undefined;
  } catch {
    return undefined;
  }
}

/**
 * An empty search is sent as null. An undefined time zone disappears from the JSON body, so that
 * argument is left out instead of being sent as null.
 */
const filterOf = (pageId: string, { search, dates }: InsightsFilter) => ({
  p_page_id: pageId,
  p_search: search || null,
  p_start_date: dates.start,
  p_end_date: dates.end,
  p_timezone: teamTimeZone(),
});

/** One page of what happened. */
export const insightsQuery = (pageId: string, wanted: InsightsPage) =>
  queryOptions({
    queryKey: ['insights', pageId, 'events', wanted],
    // Page 3 with 20 rows skips (3 - 1) * 20 = 40. All types together are sent as null, while an
    // empty selection goes out as an empty list.
    queryFn: async () =>
      unwrap(
        await supabase.rpc('get_page_rt_insights_events', {
          ...filterOf(pageId, wanted),
          p_limit: wanted.size,
          p_offset: (wanted.page - 1) * wanted.size,
          p_event_types: wanted.types.length === EVENT_TYPES.length ? null : [...wanted.types],
          p_sort_dir: wanted.oldestFirst ? 'ASC' : 'DESC',
        }),
      ),
  });

/** How many events there are of each type, whichever types are listed. */
export const insightsCountsQuery = (pageId: string, filter: InsightsFilter) =>
  queryOptions({
    queryKey: ['insights', pageId, 'counts', filter],
    placeholderData: keepPreviousData,
    // While a new filter loads, keepPreviousData leaves the former counts in place, so the chips
    // do not drop to 0 in between.
    queryFn: async () => {
      const rows = unwrap(
        await supabase.rpc('get_page_rt_insights_summary', {
          ...filterOf(pageId, filter),
          p_event_types: null,
        }),
      );
      // A row of CART_ADD with 3 becomes { CART_ADD: 3 }. A type without a row has no key, so
      // readers need a fallback.
      return Object.fromEntries(rows.map((row) => [row.event_type, row.event_count]));
    },
  });
