/*
 * Wraps a list with the handlers and the feedback for pulling to refresh. The hook gets
 * `onRefresh` and gives back the handlers and a pull distance. That distance is the height of the
 * strip above the list, so the list moves down as it grows. The spinner depends on the caller's
 * `refreshing` instead, and on `needsSpinner`.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Icon } from './Icon';
import { PULL_TO_REFRESH_THRESHOLD } from './parts/pull-distance';
import { needsSpinner, useWebPullToRefresh } from './parts/use-pull-to-refresh';
import { Txt } from './Txt';
import { useColors } from './theme';
import { cardShadow, iconSize, radius, spacing } from './tokens';

/** Around a list that fills it: lets browsers refresh the list by pulling it, as phones do. */
export function PullToRefresh({
  onRefresh,
  refreshing,
  children,
}: {
  onRefresh: () => void;
  /**
   * Held by the caller: nothing here sets or clears it around `onRefresh`.
   */
  refreshing: boolean;
  children: ReactNode;
}) {
  const { pullDistance, handlers } = useWebPullToRefresh(onRefresh);
  return (
    <View style={styles.fill} {...handlers}>
      <PullToRefreshIndicator pullDistance={pullDistance} />
      {children}
      {needsSpinner && refreshing && <Spinner />}
    </View>
  );
}

/**
 * Floats over the list and takes no touches, so the list neither shifts nor gets blocked while it
 * refreshes.
 */
function Spinner() {
  const colors = useColors();
  const { t } = useTranslation('common');
  return (
    <View
      role="status"
      aria-label={t('loading')}
      style={[styles.spinner, cardShadow, { backgroundColor: colors.surface }]}
    >
      <ActivityIndicator aria-hidden size="small" color={colors.primary} />
    </View>
  );
}

/** Says above a list that is being pulled whether letting go would refresh it. */
export function PullToRefreshIndicator({ pullDistance }: { pullDistance: number }) {
  const colors = useColors();
  const { t } = useTranslation('common');
  if (pullDistance <= 0) return null;
  // At half the threshold the strip is half opaque with the arrow down; from the threshold on it
  // is fully opaque, with the arrow up and the release text.
  const isFar = pullDistance >= PULL_TO_REFRESH_THRESHOLD;
  return (
    <View
      style={[
        styles.strip,
        { height: pullDistance, opacity: Math.min(pullDistance / PULL_TO_REFRESH_THRESHOLD, 1) },
      ]}
    >
      <Icon
        name={isFar ? 'arrow-up' : 'arrow-down'}
        size={iconSize.md}
        color={colors.textSecondary}
      />
      <Txt size="xs" color="textSecondary">
        {t(isFar ? 'pullToRefresh.release' : 'pullToRefresh.pull')}
      </Txt>
    </View>
  );
}

/**
 * `strip` holds its content at the bottom and clips the rest, so a short pull uncovers the text
 * first and then the arrow.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  spinner: {
    position: 'absolute',
    top: spacing.md,
    alignSelf: 'center',
    padding: spacing.sm,
    borderRadius: radius.full,
    pointerEvents: 'none',
  },
  strip: {
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: 2,
    paddingBottom: spacing.xs,
    overflow: 'hidden',
  },
});
