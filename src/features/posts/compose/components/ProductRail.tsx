import { useInfiniteQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, ScrollView, StyleSheet, View } from 'react-native';
import { errorText } from '#/core/errors';
import { Button } from '#/ui/Button';
import { CachedImage } from '#/ui/CachedImage';
import { Icon } from '#/ui/Icon';
import { resolveStoredImageUrl } from '#/ui/media/stored-media';
import { Notice } from '#/ui/Notice';
import { RailArrowOverlay, useHorizontalRail } from '#/ui/rail';
import { LoadingState } from '#/ui/states';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import { type ProductOption, productOptionsQuery } from '../page-shop';

/** The Page's products, of which the post features one. */
export function ProductRail({
  pageId,
  chosen,
  onChoose,
}: {
  pageId: string;
  chosen: string | null;
  onChoose: (productId: string) => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('content');
  const { railProps, arrows } = useHorizontalRail();
  const query = useInfiniteQuery(productOptionsQuery(pageId));
  const products = query.data?.pages.flat() ?? [];

  if (query.isPending) return <LoadingState />;
  if (query.isError && products.length === 0) {
    return (
      <Notice tone="danger" text={errorText(query.error)}>
        <Button title={t('common:retry')} kind="ghost" compact onPress={() => query.refetch()} />
      </Notice>
    );
  }
  if (products.length === 0) {
    return (
      <Txt size="sm" color="textSecondary">
        {t('compose.ctaProductEmpty')}
      </Txt>
    );
  }
  return (
    <View style={styles.toEdge}>
      <ScrollView {...railProps} contentContainerStyle={styles.rail}>
        {products.map((product) => (
          <ProductTile
            key={product.id}
            product={product}
            isChosen={product.id === chosen}
            onPress={() => onChoose(product.id)}
          />
        ))}
        {query.hasNextPage && (
          <Tap
            aria-label={t('compose.ctaProductLoadMore')}
            disabled={query.isFetching}
            onPress={() => query.fetchNextPage()}
            style={[styles.tile, styles.more, { borderColor: colors.border }]}
          >
            {query.isFetchingNextPage ? (
              <ActivityIndicator color={colors.primary} />
            ) : (
              <Txt size="sm" weight="medium" color="primary" center>
                {t('compose.ctaProductLoadMore')}
              </Txt>
            )}
          </Tap>
        )}
      </ScrollView>
      <RailArrowOverlay {...arrows} />
    </View>
  );
}

function ProductTile({
  product,
  isChosen,
  onPress,
}: {
  product: ProductOption;
  isChosen: boolean;
  onPress: () => void;
}) {
  const colors = useColors();
  const photo = resolveStoredImageUrl(product.product_media[0]?.url);
  return (
    <Tap
      aria-label={product.name}
      aria-pressed={isChosen}
      onPress={onPress}
      style={[
        styles.tile,
        { borderColor: isChosen ? colors.primary : colors.border },
        isChosen && { backgroundColor: colors.primaryTint },
      ]}
    >
      {photo ? (
        <CachedImage source={photo} style={styles.picture} />
      ) : (
        <View style={[styles.picture, styles.empty, { backgroundColor: colors.border }]}>
          <Icon name="image-outline" size={iconSize.lg} color={colors.textSecondary} />
        </View>
      )}
      <Txt size="xs" weight={isChosen ? 'semibold' : 'regular'} numberOfLines={1}>
        {product.name}
      </Txt>
      {isChosen && (
        <View style={[styles.check, { backgroundColor: colors.primary }]}>
          <Icon name="checkmark" size={14} color={colors.primaryContrast} />
        </View>
      )}
    </Tap>
  );
}

const TILE_WIDTH = 112;

const styles = StyleSheet.create({
  toEdge: { marginHorizontal: -spacing.md },
  rail: { gap: spacing.sm, paddingHorizontal: spacing.md },
  tile: {
    width: TILE_WIDTH,
    gap: spacing.xs,
    padding: 5,
    borderWidth: 2,
    borderRadius: radius.md + 4,
  },
  more: { borderStyle: 'dashed', alignItems: 'center', justifyContent: 'center' },
  picture: { width: '100%', aspectRatio: 1, borderRadius: radius.md },
  empty: { alignItems: 'center', justifyContent: 'center' },
  check: {
    position: 'absolute',
    top: spacing.sm + 2,
    right: spacing.sm + 2,
    width: 22,
    height: 22,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
