/*
 * Lists the notifications of the acting identity and keeps them fresh through realtime events and
 * pull to refresh. Two marks are kept apart: showing the list marks everything as seen and renews
 * the unseen count, while read is set by opening a row or by the button for all. Opening a row
 * also resolves the screen that the notification is about and goes there.
 */
import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused } from 'expo-router';
import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { FlatList, RefreshControl, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { type ActiveActor, actorPageId, recipientColumn } from '#/core/actor';
import { ForActor } from '#/core/ForActor';
import { queryClient } from '#/core/query';
import { useRealtimeRefresh } from '#/core/realtime';
import { Button } from '#/ui/Button';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { NotificationRow } from './NotificationRow';
import { resolveNotificationRoute } from './notification-route';
import { markAllSeen, markRead, type Notification, notificationsQuery } from './notifications';
import { unseenCountQuery } from './unseen';

/**
 * The FlatList does its own scrolling, so that of the Screen is turned off; inside a plain
 * ScrollView it would lose its windowing. ForActor hands the actor down, so the list can rely on
 * having one.
 */
export function NotificationsScreen() {
  const { t } = useTranslation('notifications');
  return (
    <Screen title={t('list.title')} onBack={() => goBackOr('/(app)/(feed)')} scrollable={false}>
      <ForActor>{(actor) => <NotificationList actor={actor} />}</ForActor>
    </Screen>
  );
}

function NotificationList({ actor }: { actor: ActiveActor }) {
  const colors = useColors();
  const insets = useSafeAreaInsets();
  const { t } = useTranslation('notifications');
  // The column and id that name this actor as recipient, so that the subscription below is limited
  // to their own rows.
  const [column, id] = recipientColumn(actor);
  const query = useQuery(notificationsQuery(actor));
  useRealtimeRefresh(
    'notifications',
    [{ table: 'notifications', filter: `${column}=eq.${id}` }],
    () => query.refetch(),
  );

  // What is on the screen has been seen. After a failure, the next news or visit makes up for it.
  const isFocused = useIsFocused();
  // The first row's id stands for the state of the list: a refetch with the same first row does
  // not run the effect again, while a new one on top does.
  const newest = query.data?.[0]?.id;
  // biome-ignore lint/correctness/useExhaustiveDependencies: another first row means news to be seen
  useEffect(() => {
    // An empty list has nothing to mark, and a screen in the background is not being looked at.
    // Because focus is a dependency, coming back to the screen runs the effect again.
    if (!newest || !isFocused) return;
    markAllSeen(actor).then(
      () => queryClient.invalidateQueries(unseenCountQuery(actor)),
      () => undefined,
    );
  }, [newest, isFocused]);

  // No notification is passed here, unlike in open, which names the one that was tapped.
  const readAll = useAction(() => markRead(actor), { toast: true });
  const open = (notification: Notification) => {
    // The next screen does not wait for this; what fails stays unread.
    if (!notification.read_at) markRead(actor, notification).catch(() => undefined);
    // This is null for a person, and the resolver then skips its rules for Pages. ORDER_RECEIVED
    // with target 5, when no earlier rule matches, opens order 5 of Page 7 only while acting as
    // Page 7.
    const pageId = actorPageId(actor);
    const route = resolveNotificationRoute({
      type: notification.type,
      targetType: notification.target_type,
      targetId: notification.target_id,
      isPageIdentity: pageId !== null,
      activePageId: pageId,
    });
    // Without a route the tap still marks the notification as read, but the list stays open.
    if (route) router.push(route);
  };

  return (
    <Loaded query={query}>
      {(notifications) => {
        // A person sees the top bar only while something is unread, whereas a Page keeps it to
        // show its name. The empty subtitle of a person still takes up the free width and so holds
        // the button at the end of the row.
        const hasUnread = notifications.some(({ read_at }) => !read_at);
        return (
          <>
            {(actor.kind === 'PAGE' || hasUnread) && (
              <View style={styles.top}>
                <Txt size="sm" color="textSecondary" numberOfLines={2} style={styles.subtitle}>
                  {actor.kind === 'PAGE' ? t('list.pageSubtitle', { name: actor.pageName }) : ''}
                </Txt>
                {hasUnread && (
                  <Button
                    compact
                    kind="ghost"
                    title={t('list.markAllRead')}
                    onPress={readAll.run}
                  />
                )}
              </View>
            )}
            <FlatList
              data={notifications}
              keyExtractor={(notification) => notification.id}
              renderItem={({ item }) => <NotificationRow notification={item} onPress={open} />}
              ListEmptyComponent={
                <EmptyState icon="notifications-outline" title={t('list.empty')} />
              }
              contentContainerStyle={[styles.list, { paddingBottom: insets.bottom + spacing.md }]}
              refreshControl={
                <RefreshControl
                  refreshing={false}
                  onRefresh={query.refetch}
                  tintColor={colors.primary}
                />
              }
            />
          </>
        );
      }}
    </Loaded>
  );
}

/**
 * With flexGrow the content fills the height even when there are few rows or none, which gives the
 * empty state the whole area.
 */
const styles = StyleSheet.create({
  top: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: spacing.md,
    paddingTop: spacing.xs,
  },
  subtitle: { flex: 1 },
  list: { flexGrow: 1, paddingHorizontal: spacing.sm, paddingTop: spacing.sm, gap: 2 },
});
