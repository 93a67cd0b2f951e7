/*
 * Shows the home feed: a header, the paged list of posts, the publish button, the tab bar and a
 * tour of two controls. The feed hook supplies the query and its items, and the same items go to
 * the list and to the recorder of views. Realtime inserts do not touch the list; they raise a
 * banner, and pressing it scrolls to the top and reloads. Refs tie the parts together: one lets
 * the screen scroll the list, the others tell the tour which controls to point at.
 */
import { router, useIsFocused } from 'expo-router';
import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import type { ActiveActor } from '#/core/actor';
import { errorText } from '#/core/errors';
import { ForActor } from '#/core/ForActor';
import { useRealtimeRefresh } from '#/core/realtime';
import { useHasUnreadMessages } from '#/features/messaging/unread';
import { useNotificationBadgeSync, useUnseenNotifications } from '#/features/notifications/unseen';
import { usePostSheets } from '#/features/posts/use-post-sheets';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Icon } from '#/ui/Icon';
import { PagedList } from '#/ui/PagedList';
import { PostSkeleton } from '#/ui/Skeleton';
import { EmptyState } from '#/ui/states';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import {
  cardShadow,
  iconSize,
  minTouchTarget,
  radius,
  spacing,
  webContentMaxWidth,
} from '#/ui/tokens';
import { FeedRow } from './components/FeedRow';
import { GuidedTour } from './components/GuidedTour';
import { HomeHeader } from './components/HomeHeader';
import { HomeTabBar } from './components/HomeTabBar';
import { PUBLISH_SIZE, PublishButton } from './components/PublishButton';
import { feedItemKey } from './feed';
import { reloadFeed } from './feed-query';
import { useHomeTour } from './home-tour';
import { useFeed, useFeedStarts } from './use-feed';
import { useViewRecorder } from './use-view-recorder';

/**
 * The count of feed starts is the key of Home. When it changes, Home is mounted anew, with fresh
 * state for the banner, the spinner and the list.
 */
export function FeedScreen() {
  const starts = useFeedStarts(({ count }) => count);
  return <ForActor>{(actor) => <Home key={starts} actor={actor} />}</ForActor>;
}

function Home({ actor }: { actor: ActiveActor }) {
  const colors = useColors();
  const { t } = useTranslation('feed');
  const { width } = useWindowDimensions();
  // Centres the content column on wide windows. A window 200 wider than `webContentMaxWidth` gets
  // 100 on each side, unless `spacing.md` is more; on a narrower one the difference is negative
  // and `spacing.md` applies.
  const margin = Math.max(spacing.md, (width - webContentMaxWidth) / 2);

  const { query, items } = useFeed(actor);
  const { handlers, sheets } = usePostSheets(actor);
  const viewability = useViewRecorder(actor, items);
  const unread = useHasUnreadMessages(actor);
  const unseen = useUnseenNotifications(actor);
  useNotificationBadgeSync(unseen);
  const tour = useHomeTour(actor.accountId);
  const isFocused = useIsFocused();

  // Raised by the subscription below and lowered by `refresh`. It is a flag and not a count, so
  // ten new posts show the same banner as one.
  const [hasNews, setHasNews] = useState(false);
  // Loading at once would move posts under the eyes of the reader, so an insert just raises the
  // flag and the person decides when to reload.
  useRealtimeRefresh(
    'feed-new-content',
    [
      { table: 'posts', event: 'INSERT' },
      { table: 'shares', event: 'INSERT' },
    ],
    () => setHasNews(true),
    { onlyTells: true },
  );

  // `list` is driven by `goHome`. The other two are attached to controls in the tab bar and over
  // the list, and the tour measures them to place its light.
  const list = useRef<{ scrollToTop: () => void }>(null);
  const scan = useRef<View>(null);
  const publish = useRef<View>(null);
  // The spinner shows for a refresh that the person asked for, not for the load behind a cached page.
  const [refreshing, setRefreshing] = useState(false);
  // The banner goes before the reload starts, so that a post inserted meanwhile can raise it
  // again; clearing it at the end would swallow that news. `finally` takes the spinner away after
  // a failure too.
  const refresh = () => {
    setHasNews(false);
    setRefreshing(true);
    return reloadFeed(actor).finally(() => setRefreshing(false));
  };
  // Shared by the banner and the tab bar. It does not wait for the reload, so the scroll starts
  // right away.
  const goHome = () => {
    list.current?.scrollToTop();
    void refresh();
  };
  // `open` comes after the spread so that it wins over a handler of the same name.
  const cardHandlers = {
    ...handlers,
    open: ({ id }: { id: string }) =>
      router.push({ pathname: '/(app)/(feed)/post/[id]', params: { id } }),
  };

  // Rows are sorted into kinds by their number of photos, `photos-0` to `photos-4`; a post with
  // seven counts as four. The header reports a failed reload above the posts that are still there,
  // but leaves out a failure to fetch the next page. The room at the bottom lets the last post
  // scroll clear of the publish button. The tour also waits for the focus, since its modal would
  // otherwise cover whatever screen was opened on top.
  return (
    <View role="main" style={[styles.fill, { backgroundColor: colors.background }]}>
      <HomeHeader unseen={unseen} unread={unread} />
      <View style={styles.fill}>
        <PagedList
          ref={list}
          query={query}
          items={items}
          keyOf={feedItemKey}
          kindOf={({ post }) => `photos-${Math.min(post.media.length, 4)}`}
          renderItem={(item) => <FeedRow item={item} handlers={cardHandlers} />}
          viewabilityConfigCallbackPairs={viewability}
          onRefresh={refresh}
          refreshing={refreshing}
          inset={margin}
          bottomRoom={PUBLISH_SIZE + spacing.lg}
          header={
            <View style={styles.top}>
              <SearchBar />
              {query.isRefetchError && !query.isFetchNextPageError && (
                <ErrorTooltip message={errorText(query.error)} />
              )}
            </View>
          }
          empty={<EmptyState icon="chatbubbles-outline" title={t('main.empty')} />}
          loading={[0, 1, 2].map((i) => <PostSkeleton key={i} />)}
        />
        {hasNews && <NewsBanner onPress={goHome} />}
        <PublishButton ref={publish} right={margin + spacing.md} />
      </View>
      <HomeTabBar actor={actor} unread={unread} onGoHome={goHome} scanRef={scan} />
      {sheets}
      <GuidedTour
        visible={tour.visible && isFocused}
        onFinish={tour.finish}
        steps={[
          {
            key: 'scan',
            target: scan,
            title: t('homeTour.scan.title'),
            body: t('homeTour.scan.body'),
            highlight: t('homeTour.scan.highlight'),
          },
          {
            key: 'publish',
            target: publish,
            title: t('homeTour.publish.title'),
            body: t('homeTour.publish.body'),
            highlight: t('homeTour.publish.highlight'),
          },
        ]}
      />
    </View>
  );
}

/** Looks like a field, and opens the search. */
function SearchBar() {
  // The text takes the remaining width and is cut to one line, so a long translation does not make
  // the bar taller.
  const colors = useColors();
  const { t } = useTranslation('common');
  return (
    <Tap
      aria-label={t('search.accessibilityLabel')}
      onPress={() => router.push('/(app)/(discover)/discover')}
      style={[styles.search, { backgroundColor: colors.surface, borderColor: colors.border }]}
    >
      <Icon name="search" size={iconSize.md} color={colors.textSecondary} />
      <Txt size="sm" color="textSecondary" numberOfLines={1} style={styles.fill}>
        {t('search.placeholder')}
      </Txt>
    </Tap>
  );
}

/**
 * The outer view spans the full width to centre the pill. With `box-none` it takes no touches
 * itself, so the list beside the pill can still be scrolled and tapped.
 */
function NewsBanner({ onPress }: { onPress: () => void }) {
  const colors = useColors();
  const { t } = useTranslation('feed');
  return (
    <View style={styles.newsPlace}>
      <Tap onPress={onPress} style={[styles.news, cardShadow, { backgroundColor: colors.primary }]}>
        <Icon name="refresh" size={iconSize.sm} color={colors.primaryContrast} />
        <Txt size="sm" weight="semibold" color="primaryContrast">
          {t('main.newPostsAvailable')}
        </Txt>
      </Tap>
    </View>
  );
}

/**
 * `newsPlace` is positioned within the view around the list, not within the screen. That is why
 * the banner floats below the header whatever the header's height.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  top: { gap: spacing.sm, paddingVertical: spacing.md },
  search: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: minTouchTarget,
    paddingHorizontal: spacing.md,
    borderWidth: 1,
    borderRadius: radius.full,
  },
  newsPlace: {
    position: 'absolute',
    top: spacing.sm,
    left: 0,
    right: 0,
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
  news: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    minHeight: minTouchTarget,
    paddingHorizontal: spacing.md,
    borderRadius: radius.full,
  },
});
