import { FlashList, type FlashListProps, type FlashListRef } from '@shopify/flash-list';
import type { UseInfiniteQueryResult, UseQueryResult } from '@tanstack/react-query';
import {
  type ReactElement,
  type ReactNode,
  type Ref,
  type RefObject,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
} from 'react';
import { useTranslation } from 'react-i18next';
import {
  ActivityIndicator,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  RefreshControl,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from './Button';
import { KeepUnfolded } from './ExpandableText';
import { QueryError } from './Loaded';
import { ListCell } from './list-cell';
import { PullToRefresh } from './PullToRefresh';
import { AboveRows, RestingRows } from './resting-rows';
import { RowSkeleton, SkeletonArea } from './Skeleton';
import { EmptyState } from './states';
import { Txt } from './Txt';
import { useColors } from './theme';
import { spacing } from './tokens';

type Pages = Pick<UseQueryResult<unknown>, 'data' | 'error' | 'refetch' | 'isFetching'> &
  Partial<
    Pick<
      UseInfiniteQueryResult<unknown>,
      'hasNextPage' | 'fetchNextPage' | 'isFetchingNextPage' | 'isFetchNextPageError'
    >
  >;

export interface PagedListProps<T> {
  /** If it is an infinite query, its next page is loaded as the end of the list comes near. */
  query: Pages;
  /** What its pages hold, in one list: `query.data?.pages.flat() ?? []`. */
  items: readonly T[];
  keyOf: (item: T) => string;
  renderItem: (item: T, index: number) => ReactElement | null;
  /** Above the rows, and kept there in every state. */
  header?: ReactElement;
  /** After the rows, in every state. */
  footer?: ReactElement;
  /** After a read that found nothing. */
  empty?: ReactElement;
  /** While the first page comes: some skeletons of these rows. */
  loading?: ReactNode;
  columns?: number;
  /** Room at both sides of the rows. */
  inset?: number;
  /** The kind of a row, if the list mixes several: rows are only recycled within their kind. */
  kindOf?: (item: T) => string;
  /** Called when the list is pulled down; reads all pages again by default. */
  onRefresh?: () => Promise<unknown>;
  /** Shows that the list is being refreshed when it was not pulled. */
  refreshing?: boolean;
  /** Room below the last row, in place of the screen's own edge. */
  bottomRoom?: number;
  viewabilityConfigCallbackPairs?: FlashListProps<T>['viewabilityConfigCallbackPairs'];
  ref?: Ref<{ scrollToTop: () => void }>;
}

/** A list that grows as it is scrolled. Rows are recycled: they must not keep state of their own. */
export function PagedList<T>({
  query,
  items,
  keyOf,
  renderItem,
  header,
  footer,
  empty,
  loading,
  columns,
  inset = spacing.md,
  kindOf,
  onRefresh,
  refreshing = false,
  bottomRoom,
  viewabilityConfigCallbackPairs,
  ref,
}: PagedListProps<T>) {
  const colors = useColors();
  const insets = useSafeAreaInsets();
  const [pulled, setPulled] = useState(false);

  const list = useRef<FlashListRef<T>>(null);
  const { isAtTop, scrollToTop, ...scrolling } = useTop(list);
  useImperativeHandle(ref, () => ({ scrollToTop }));

  const refresh = async () => {
    setPulled(true);
    await Promise.resolve((onRefresh ?? query.refetch)()).finally(() => setPulled(false));
  };
  const loadMore = useNextPage(query, items.length === 0, list);

  const coming = (
    // Rows that reach further out bring this room themselves.
    <SkeletonArea style={{ paddingHorizontal: Math.max(0, spacing.md - inset) }}>
      {loading === undefined ? <RowSkeletons /> : loading}
    </SkeletonArea>
  );
  let nothing = empty ?? <EmptyState />;
  if (query.data === undefined) {
    nothing = query.error ? <QueryError query={query} /> : coming;
  } else if (query.hasNextPage) {
    // Its rows may all have been left out, while the next page has some.
    nothing = <View />;
  }
  // New rows at the top push others to the next page, which then repeats them.
  const seen = new Set<string>();
  const shown = items.filter((item) => {
    const key = keyOf(item);
    return !seen.has(key) && seen.add(key);
  });

  return (
    <PullToRefresh onRefresh={refresh} refreshing={pulled || refreshing}>
      <RestingRows rows={shown.map(keyOf)}>
        <KeepUnfolded>
          <FlashList
            ref={list}
            {...scrolling}
            maintainVisibleContentPosition={{ disabled: isAtTop }}
            data={shown}
            numColumns={columns}
            keyExtractor={keyOf}
            getItemType={kindOf}
            CellRendererComponent={ListCell}
            renderItem={({ item, index }) => renderItem(item, index)}
            ListHeaderComponent={header && <AboveRows>{header}</AboveRows>}
            ListEmptyComponent={nothing}
            ListFooterComponent={
              <>
                {query.data !== undefined && <NextPage query={query} />}
                {footer}
              </>
            }
            onEndReached={loadMore}
            onEndReachedThreshold={1}
            viewabilityConfigCallbackPairs={viewabilityConfigCallbackPairs}
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={{
              // Lets what stands in place of the rows fill the screen.
              flexGrow: shown.length === 0 ? 1 : undefined,
              paddingHorizontal: inset,
              // Rows and tiles bring the other half of the room below the header.
              paddingTop: header ? 0 : spacing.sm,
              paddingBottom: bottomRoom ?? insets.bottom + spacing.md,
            }}
            refreshControl={
              <RefreshControl
                refreshing={pulled || refreshing}
                onRefresh={refresh}
                tintColor={colors.primary}
                colors={[colors.primary]}
                progressBackgroundColor={colors.surface}
              />
            }
          />
        </KeepUnfolded>
      </RestingRows>
    </PullToRefresh>
  );
}

/**
 * Loads the next page as the end of the list comes near. The list tells that once for the same rows, which may
 * not be enough: a refresh that is under way goes first, and one after a failure takes the failure's place.
 */
function useNextPage<T>(query: Pages, isEmpty: boolean, list: RefObject<FlashListRef<T> | null>) {
  const { data, hasNextPage, isFetchNextPageError: failed } = query;
  const [refreshes, setRefreshes] = useState(0);
  const endedWith = useRef<unknown>(undefined);
  const loadMore = async () => {
    endedWith.current = data;
    if (!hasNextPage || failed) return;
    const result = await query.fetchNextPage?.({ cancelRefetch: false });
    if (result?.data === data && !result?.isFetchNextPageError) setRefreshes((count) => count + 1);
  };
  const askAgain = useEffectEvent(() => {
    const isWaiting = data !== undefined && (isEmpty || endedWith.current === data);
    if (isWaiting && list.current && isEndNear(list.current)) void loadMore();
  });
  const emptyPages = isEmpty && data;
  // biome-ignore lint/correctness/useExhaustiveDependencies: these are the moments to ask again
  useEffect(askAgain, [failed, refreshes, emptyPages]);
  return loadMore;
}

function isEndNear<T>(list: FlashListRef<T>) {
  const screen = list.getWindowSize().height;
  const end = list.getFirstItemOffset() + list.getChildContainerDimensions().height;
  return list.getAbsoluteLastScrollOffset() + 2 * screen >= end;
}

/**
 * New rows at the top don't move what is being read. If the list stands at its top, or is scrolling
 * there, they come into view.
 */
function useTop<T>(list: RefObject<FlashListRef<T> | null>) {
  const [isAtTop, setAtTop] = useState(true);
  const isOnTheWay = useRef(false);
  const scrollToTop = async () => {
    // Scrolling to the first row would first move down, past the header.
    if (isAtTop) return;
    isOnTheWay.current = true;
    setAtTop(true);
    // To the first row: `scrollToOffset` alone would be offset by rows that load meanwhile.
    await list.current?.scrollToIndex({ index: 0, animated: true });
    list.current?.scrollToOffset({ offset: 0, animated: true });
  };
  const onScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const arrived = nativeEvent.contentOffset.y < 10;
    if (arrived) isOnTheWay.current = false;
    setAtTop(arrived || isOnTheWay.current);
  };
  const onScrollBeginDrag = () => {
    isOnTheWay.current = false;
  };
  return { isAtTop, scrollToTop, onScroll, onScrollBeginDrag };
}

/**
 * Shows a wait while there is more to come, and not just while it is fetched: the list is drawn twice less
 * for each page, in the middle of scrolling.
 */
function NextPage({ query }: { query: Pages }) {
  const colors = useColors();
  const { t } = useTranslation(['common', 'ui']);
  if (query.hasNextPage && !query.isFetchNextPageError) {
    return (
      <View role="status" aria-label={t('loading')} style={[styles.next, styles.waiting]}>
        <ActivityIndicator aria-hidden color={colors.primary} />
      </View>
    );
  }
  if (!query.isFetchNextPageError) return null;
  return (
    <View role="alert" style={styles.next}>
      <Txt size="sm" color="textSecondary" center>
        {t('ui:nextPageFailed')}
      </Txt>
      <Button
        kind="ghost"
        title={t('retry')}
        busy={query.isFetchingNextPage}
        onPress={() => query.fetchNextPage?.()}
      />
    </View>
  );
}

/** Rows to come, with the avatars of people or the photos of things. */
export const RowSkeletons = ({ photos }: { photos?: boolean }) =>
  Array.from({ length: 6 }, (_, i) => <RowSkeleton key={i} photo={photos} />);

const styles = StyleSheet.create({
  next: { alignItems: 'center', gap: spacing.xs, padding: spacing.md },
  // Browsers would turn it without end while it is out of sight, which empties batteries.
  waiting: { height: 20 + 2 * spacing.md, contentVisibility: 'auto' } as ViewStyle,
});
