import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Icon } from '#/ui/Icon';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import { coverOf, formatPrice, formatRating, type ProductCardRow } from '../product-cards';
import { promoPercent } from '../product-promo';
import { TileCard } from './TileCard';

/** A product as a tile: photo, name, price and rating. */
export function ProductCard({
  item,
  width,
  onPress,
  onAddToCart,
}: {
  item: ProductCardRow;
  width: number;
  onPress: () => void;
  onAddToCart?: () => Promise<unknown>;
}) {
  const colors = useColors();
  const { t } = useTranslation('beauty');
  const { price_amount: price, compare_at_price_amount: before } = item;
  const isPromo = price !== null && before !== null;
  const shownPrice = price === null ? null : formatPrice(price, item.price_currency);
  const savings =
    isPromo && t('productDetail.promoSavings', { percent: promoPercent(price, before) });
  const rating = item.rating_count > 0 && formatRating(item.rating_avg ?? 0);
  return (
    <TileCard
      name={item.name}
      about={[shownPrice, savings, rating && `★ ${rating}`].filter(Boolean).join(', ')}
      photo={coverOf(item.product_media)}
      width={width}
      onPress={onPress}
      onAddToCart={onAddToCart}
      ribbon={
        savings && (
          <View style={[styles.ribbon, { backgroundColor: colors.danger }]}>
            <Txt size="xs" weight="bold" color="primaryContrast">
              {savings}
            </Txt>
          </View>
        )
      }
    >
      <View style={styles.prices}>
        {shownPrice && (
          <Txt size="sm" weight="bold">
            {shownPrice}
          </Txt>
        )}
        {isPromo && (
          <Txt size="xs" color="textSecondary" style={styles.struck}>
            {before}
          </Txt>
        )}
        {rating && (
          <View style={styles.rating}>
            <Icon name="star" size={11} color={colors.warning} />
            <Txt size="xs" color="textSecondary">
              {rating}
            </Txt>
          </View>
        )}
      </View>
    </TileCard>
  );
}

const styles = StyleSheet.create({
  ribbon: {
    position: 'absolute',
    top: spacing.xs,
    left: spacing.xs,
    paddingHorizontal: 6,
    paddingVertical: 2,
    borderRadius: radius.sm,
  },
  prices: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', gap: spacing.xs },
  struck: { textDecorationLine: 'line-through' },
  rating: { flexDirection: 'row', alignItems: 'center', gap: 2, marginLeft: 'auto' },
});
