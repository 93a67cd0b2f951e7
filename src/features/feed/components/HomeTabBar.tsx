/*
 * Draws the bar at the bottom of the home screen, with the scan button raised in its middle. The
 * acting identity decides the button after it: a page brings its name and picture along in
 * `actor`, while a person's profile is loaded by a query of its own. Most presses push a route,
 * but home calls back to the parent, because this screen is already the one shown. The bar pads
 * itself by the bottom inset, so its buttons stay clear of the system's own controls.
 */
import { useQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import type { Ref } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { ActiveActor } from '#/core/actor';
import { pageRoute } from '#/core/author-route';
import { useRealtimeRefresh } from '#/core/realtime';
import { profileQuery } from '#/features/profiles/profile';
import { Avatar } from '#/ui/Avatar';
import { Icon } from '#/ui/Icon';
import { IconButton } from '#/ui/IconButton';
import { Skeleton } from '#/ui/Skeleton';
import { Tap } from '#/ui/Tap';
import { useColors } from '#/ui/theme';
import {
  cardShadow,
  iconSize,
  minTouchTarget,
  radius,
  spacing,
  webContentMaxWidth,
} from '#/ui/tokens';
import { MessagesButton } from './MessagesButton';

/** The ways from the home screen that a thumb reaches. */
export function HomeTabBar({
  actor,
  unread,
  onGoHome,
  scanRef,
}: {
  actor: ActiveActor;
  unread: boolean;
  onGoHome: () => void;
  /**
   * Points at the wrapper round the scan button, not at the button. The wrapper sets
   * `collapsable={false}` because Android may otherwise flatten a plain view away, and the ref
   * would have no native view to measure.
   */
  scanRef: Ref<View>;
}) {
  const colors = useColors();
  const insets = useSafeAreaInsets();
  const { t } = useTranslation('feed');
  return (
    <View
      style={[
        styles.bar,
        {
          paddingBottom: insets.bottom + spacing.xs,
          backgroundColor: colors.background,
          borderTopColor: colors.border,
        },
      ]}
    >
      <View style={styles.row}>
        <IconButton icon="home" label={t('main.home')} color="primary" onPress={onGoHome} />
        <MessagesButton unread={unread} />
        <View ref={scanRef} collapsable={false} style={styles.raised}>
          <Tap
            aria-label={t('main.scan')}
            onPress={() => router.push('/(app)/(scanner)/hub')}
            style={[
              styles.scan,
              cardShadow,
              { backgroundColor: colors.primary, borderColor: colors.background },
            ]}
          >
            <Icon name="qr-code-outline" size={iconSize.lg} color={colors.primaryContrast} />
          </Tap>
        </View>
        {actor.kind === 'PAGE' ? <PageButton page={actor} /> : <OwnButton id={actor.accountId} />}
        <IconButton
          icon="chevron-forward"
          label={t('main.pages')}
          onPress={() => router.push('/(app)/(me)/switch-profile')}
        />
      </View>
    </View>
  );
}

function OwnButton({ id }: { id: string }) {
  const { t } = useTranslation('feed');
  // The interval comes after the spread, so it wins over one from `profileQuery`. A failed load is
  // tried again after 15 seconds, until a success clears the error and ends the polling.
  const {
    data: me,
    isPending,
    refetch,
  } = useQuery({
    ...profileQuery(id),
    // Nothing on the home screen offers to try again.
    refetchInterval: ({ state }) => (state.error ? 15_000 : false),
  });
  // The filter keeps this to the photos of the account shown; `refetch` then brings the new
  // picture without the screen being opened again.
  useRealtimeRefresh(
    'feed-own-avatar',
    [{ table: 'profile_photos', filter: `account_id=eq.${id}` }],
    refetch,
  );
  // The skeleton stands only while there is neither data nor an error. After a failure the avatar
  // is drawn without a picture, from `seed` and the translated word for the profile; an empty
  // display name falls back to that word too.
  return (
    <Tap
      aria-label={t('main.profile')}
      onPress={() => router.push('/(app)/(me)/profile')}
      style={styles.target}
    >
      {isPending ? (
        <Skeleton width={iconSize.xl} height={iconSize.xl} round={radius.full} />
      ) : (
        <Avatar
          uri={me?.avatar_url}
          name={me?.display_name || t('main.profile')}
          seed={id}
          size={iconSize.xl}
        />
      )}
    </Tap>
  );
}

/**
 * `Extract` narrows the actor to its page form, so the caller must check `kind` first. Nothing is
 * loaded here, and the small storefront mark sets a page apart from a person's own avatar.
 */
function PageButton({ page }: { page: Extract<ActiveActor, { kind: 'PAGE' }> }) {
  const colors = useColors();
  const { t } = useTranslation('pages');
  const { pageId, pageName, pageAvatarUrl } = page;
  return (
    <Tap
      aria-label={t('switchProfile.switchedToPage', { name: pageName })}
      onPress={() => router.push(pageRoute(pageId))}
      style={styles.target}
    >
      <Avatar uri={pageAvatarUrl} name={pageName} seed={pageId} size={iconSize.xl} />
      <View style={[styles.shop, { backgroundColor: colors.background }]}>
        <Icon name="storefront" size={12} color={colors.primary} />
      </View>
    </Tap>
  );
}

/**
 * Outer size, border included: with 4 on each side in the background's colour, the coloured disc
 * is 52 across and seems cut out of the bar.
 */
const SCAN_SIZE = 60;

/**
 * The negative top margin of `raised` lifts the scan button over the bar's upper edge. `target`
 * keeps the avatar buttons at the minimum touch size even where the picture is smaller.
 */
const styles = StyleSheet.create({
  bar: { alignItems: 'center', borderTopWidth: 1, paddingTop: spacing.xs },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-around',
    width: '100%',
    maxWidth: webContentMaxWidth,
  },
  target: {
    minWidth: minTouchTarget,
    minHeight: minTouchTarget,
    alignItems: 'center',
    justifyContent: 'center',
  },
  raised: { marginTop: -spacing.lg, borderRadius: radius.full },
  scan: {
    width: SCAN_SIZE,
    height: SCAN_SIZE,
    borderWidth: 4,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
  },
  shop: {
    position: 'absolute',
    right: 4,
    bottom: 4,
    padding: 2,
    borderRadius: radius.full,
  },
});
