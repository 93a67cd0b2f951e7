import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { QuickAddButton } from '#/features/catalog/components/QuickAddButton';
import { formatPrice, rangeCover } from '#/features/catalog/product-cards';
import type { ShopRange } from '#/features/catalog/ranges/ranges';
import { CachedImage } from '#/ui/CachedImage';
import { resolveStoredImageUrl } from '#/ui/media/stored-media';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';

/** A range as a tile: photo, name, and what its products cost together. */
export function RangeCard({
  range,
  width,
  onAddToCart,
}: {
  range: ShopRange;
  width: number;
  onAddToCart?: () => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('beauty');
  const priced = range.product_range_items.flatMap(({ products }) =>
    products?.price_amount == null
      ? []
      : { amount: products.price_amount, currency: products.price_currency },
  );
  const sum = priced.reduce((total, { amount }) => total + amount, 0);
  return (
    <View style={[styles.card, { width, backgroundColor: colors.surface }]}>
      <Tap
        aria-label={range.name}
        onPress={() => router.push({ pathname: '/(app)/gamme/[id]', params: { id: range.id } })}
        style={styles.content}
      >
        <CachedImage
          source={{ uri: resolveStoredImageUrl(rangeCover(range)) }}
          style={[styles.photo, { backgroundColor: colors.border }]}
        />
        <Txt size="sm" weight="medium" numberOfLines={2}>
          {range.name}
        </Txt>
        {priced[0] && (
          <Txt size="sm" weight="bold">
            {formatPrice(sum, priced[0].currency)}
          </Txt>
        )}
        <Txt size="xs" color="textSecondary">
          {t('addRange.productsCount', { count: range.product_range_items.length })}
        </Txt>
      </Tap>
      {onAddToCart && <QuickAddButton onPress={onAddToCart} />}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: radius.lg, padding: spacing.sm },
  content: { gap: spacing.xs },
  photo: { width: '100%', aspectRatio: 1, borderRadius: radius.md },
});
