/*
 * Shows the events of one Page as a filtered, sorted and paged table that refreshes when new ones
 * are inserted. Eligible loads the Page first and mounts Insights only if its category and tier
 * allow it, so otherwise no events are asked for. In Insights the choices are local state that
 * goes into the query keys, and a change of anything but the page number also returns to page 1.
 */
import { useQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useEffect, useEffectEvent, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { pageRoute } from '#/core/author-route';
import { queryClient } from '#/core/query';
import { useRealtimeRefresh } from '#/core/realtime';
import { Button } from '#/ui/Button';
import { DataTable } from '#/ui/DataTable';
import { DateRangePicker } from '#/ui/DateRangePicker';
import { NO_DATES } from '#/ui/date-range';
import { IconButton } from '#/ui/IconButton';
import { Loaded, QueryError } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { RelativeTime } from '#/ui/RelativeTime';
import { SearchField } from '#/ui/SearchField';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { useSettled } from '#/ui/use-settled';
import { ManageScreen } from '../components/ManageScreen';
import { pageQuery } from '../page';
import { pageHasRtInsights } from '../page-categories';
import { openPagePlans } from '../plans';
import { EventBadge, EventCard, EventDetail } from './events';
import { EVENT_TYPES, insightsCountsQuery, insightsQuery, type RtInsightsEvent } from './insights';
import { TypeFilter } from './TypeFilter';

/**
 * Lengths of the preset date ranges; the picker is told to count them backward.
 */
const DAYS = [7, 14, 30, 90];

/** What visitors do with a shop or brand, as it happens. */
export function PageRtInsightsScreen() {
  const { t } = useTranslation('pages');
  return (
    <ManageScreen title={t('rtInsights.title')} onBack={(id) => goBackOr(pageRoute(id))}>
      {(pageId) => <Eligible pageId={pageId} />}
    </ManageScreen>
  );
}

/**
 * A query that succeeds without a Page ends in the same locked state as a Page whose plan or
 * category does not qualify.
 */
function Eligible({ pageId }: { pageId: string }) {
  const { t } = useTranslation('pages');
  const query = useQuery(pageQuery(pageId));
  return (
    <Loaded query={query}>
      {(page) =>
        page && pageHasRtInsights(page.category, page.subscription_tier) ? (
          <Insights pageId={pageId} />
        ) : (
          <EmptyState
            icon="lock-closed-outline"
            title={t('rtInsights.requiredTitle')}
            text={t('rtInsights.requiredBody')}
          >
            <Button title={t('rtInsights.seePlans')} onPress={() => openPagePlans(pageId)} />
          </EmptyState>
        )
      }
    </Loaded>
  );
}

function Insights({ pageId }: { pageId: string }) {
  const { t } = useTranslation('pages');
  const [search, setSearch] = useState('');
  const [dates, setDates] = useState(NO_DATES);
  const [types, setTypes] = useState(EVENT_TYPES);
  const [oldestFirst, setOldestFirst] = useState(false);
  const [size, setSize] = useState(10);

  // The field shows `search` at once, while the queries get the text that has passed through
  // useSettled. Because it is trimmed first, a space at the end does not count as a new filter.
  const filter = { search: useSettled(search.trim()), dates };
  // Holds all that decides which rows exist and in what order, except the page number. If `page`
  // were in here, turning a page would reset it to 1.
  const question = { ...filter, types, oldestFirst, size };
  // A new filter starts at its first page.
  const key = JSON.stringify(question);
  // A string is kept because `question` is a new object on each render; compared by identity it
  // would differ every time and the reset below would never end.
  const [filterOfPage, setFilterOfPage] = useState(key);
  const [page, setPage] = useState(1);
  // Setting state during render makes React render again before it commits or runs effects, so the
  // old page number is not asked for with the new filter. On page 4, reversing the order leads
  // straight to page 1. In the second pass the keys are equal, which ends it.
  if (filterOfPage !== key) {
    setFilterOfPage(key);
    setPage(1);
  }
  const events = useQuery(insightsQuery(pageId, { ...question, page }));
  // Takes `filter` and not `question`, so choosing types, order or page size neither changes the
  // counts nor reads them again. Until the first reply the empty object makes each chip show 0.
  const { data: counts = {} } = useQuery(insightsCountsQuery(pageId, filter));
  // The two-part key is a prefix of both queries' keys, so the table and the counts are refreshed
  // together, whatever their filters.
  useRealtimeRefresh(
    `rt-insights-${pageId}`,
    [{ table: 'page_events', filter: `page_id=eq.${pageId}`, event: 'INSERT' }],
    () => queryClient.invalidateQueries({ queryKey: ['insights', pageId] }),
  );
  // A page that has become empty shows no pager, so go back to the first.
  const isPastTheEnd = page > 1 && events.data?.length === 0;
  // While a page loads, its data is undefined and not an empty list, so it is not mistaken for one
  // past the end.
  const returnToStart = useEffectEvent(() => setPage(1));
  // Runs when the flag changes, not on each render. Until the first page is shown the table counts
  // as loading, so its empty text does not appear in between.
  useEffect(() => {
    if (isPastTheEnd) returnToStart();
  }, [isPastTheEnd]);

  // An event without a product opens the Page itself.
  const open = ({ product_id }: RtInsightsEvent) =>
    product_id
      ? router.push({ pathname: '/(app)/produit/[id]', params: { id: product_id } })
      : router.push(pageRoute(pageId));
  // An error takes the table's place only when there are no rows to show; after a failed refresh
  // the earlier rows stay. The total is read from the first row, since each row carries it, and an
  // empty page therefore gives 0. Two events may share type and time, so the row key also needs
  // the index.
  return (
    <>
      <View style={styles.search}>
        <SearchField
          value={search}
          onChange={setSearch}
          placeholder={t('rtInsights.searchPlaceholder')}
          style={styles.field}
        />
        <IconButton
          icon={oldestFirst ? 'arrow-up' : 'arrow-down'}
          label={t(oldestFirst ? 'rtInsights.sortOldest' : 'rtInsights.sortNewest')}
          onPress={() => setOldestFirst(!oldestFirst)}
        />
      </View>
      <DateRangePicker
        value={dates}
        onChange={setDates}
        presetDirection="backward"
        presets={DAYS.map((days) => ({ days, label: t('rtInsights.preset', { count: days }) }))}
      />
      <TypeFilter selected={types} counts={counts} onChange={setTypes} />
      {events.error && !events.data ? (
        <QueryError query={events} />
      ) : (
        <DataTable
          columns={[
            {
              key: 'type',
              label: t('rtInsights.columnType'),
              width: 205,
              render: (event) => <EventBadge type={event.event_type} />,
            },
            {
              key: 'product',
              label: t('rtInsights.columnProduct'),
              width: 175,
              render: ({ product_name }) => (
                <Txt weight="semibold" numberOfLines={1}>
                  {product_name ?? t('rtInsights.detailNone')}
                </Txt>
              ),
            },
            {
              key: 'detail',
              label: t('rtInsights.columnDetail'),
              width: 180,
              render: (event) => <EventDetail event={event} />,
            },
            {
              key: 'date',
              label: t('rtInsights.columnDate'),
              width: 106,
              render: ({ occurred_at }) => <RelativeTime iso={occurred_at} />,
            },
          ]}
          data={events.data ?? []}
          keyExtractor={(event, index) => `${event.event_type}-${event.occurred_at}-${index}`}
          loading={events.isPending || isPastTheEnd}
          emptyText={t('rtInsights.empty')}
          onRowPress={open}
          renderCard={(event) => <EventCard event={event} />}
          page={page}
          pageSize={size}
          totalCount={events.data?.[0]?.total_count ?? 0}
          pageSizeOptions={[10, 20, 50]}
          onPageChange={setPage}
          onPageSizeChange={setSize}
          maxBodyHeight={480}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  search: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  field: { flex: 1 },
});
