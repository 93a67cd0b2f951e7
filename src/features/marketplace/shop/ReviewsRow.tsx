/*
 * Shows a shop's average rating and number of reviews in a row that leads to the reviews screen.
 * The count decides the wording, the star and its colour together, so they always tell the same
 * story.
 */
import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet } from 'react-native';
import { formatRating } from '#/features/catalog/product-cards';
import { Icon } from '#/ui/Icon';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, radius, spacing } from '#/ui/tokens';
import { shopRatingQuery } from './shop';

/** What people say of a shop, in a line that opens their reviews. */
export function ReviewsRow({ pageId }: { pageId: string }) {
  const colors = useColors();
  const { t } = useTranslation('beauty');
  // While another screen is in front, the row stops listening to the query and does not render
  // again for its changes.
  const { data } = useQuery({ ...shopRatingQuery(pageId), subscribed: useIsFocused() });
  // Zero stands both for no reviews and for a rating that has not loaded or could not be read. The
  // row can therefore be pressed from the start, without a loading state.
  const count = data?.review_count ?? 0;
  const text =
    count > 0
      ? `${formatRating(data?.average ?? 0)} · ${t('shopHome.ratingSummary', { count })}`
      : t('shopHome.reviewsButton');
  return (
    <Tap
      aria-label={text}
      onPress={() => router.push({ pathname: '/(app)/page/[id]/reviews', params: { id: pageId } })}
      style={[styles.row, { backgroundColor: colors.surface, borderColor: colors.border }]}
    >
      <Icon
        name={count > 0 ? 'star' : 'star-outline'}
        size={iconSize.md}
        color={count > 0 ? colors.warning : colors.textSecondary}
      />
      <Txt weight="medium" style={styles.text}>
        {text}
      </Txt>
      <Icon name="chevron-forward" size={iconSize.sm} color={colors.textSecondary} />
    </Tap>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: minTouchTarget,
    paddingHorizontal: spacing.md,
    borderWidth: 1,
    borderRadius: radius.lg,
  },
  text: { flex: 1 },
});
