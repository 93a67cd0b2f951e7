/*
 * Shows the price and, when there is an earlier one, that price struck through with the saving in
 * percent beside it.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import { formatPrice } from '../../product-cards';
import { promoPercent } from '../../product-promo';
import type { Product } from '../../products';

export function PriceRow({ product }: { product: Product }) {
  const colors = useColors();
  const { t } = useTranslation('beauty');
  const { price_amount: price, compare_at_price_amount: before, price_currency } = product;
  // Without a current price nothing shows, not even an earlier price. The test is for null, so a
  // price of 0 would still be written out.
  if (price === null) return null;
  // The earlier price and the badge come and go together, since the percentage needs both amounts.
  // `promoPercent` takes the current price first and the earlier one second. Both prices are
  // formatted in the product's single currency.
  return (
    <View style={styles.row}>
      <Txt size="xl" weight="bold" color="primary">
        {formatPrice(price, price_currency)}
      </Txt>
      {before !== null && (
        <>
          <Txt color="textSecondary" style={styles.struck}>
            {formatPrice(before, price_currency)}
          </Txt>
          <View style={[styles.badge, { backgroundColor: colors.danger }]}>
            <Txt size="sm" weight="bold" color="primaryContrast">
              {t('productDetail.promoSavings', { percent: promoPercent(price, before) })}
            </Txt>
          </View>
        </>
      )}
    </View>
  );
}

/**
 * The row wraps, so long amounts or large text move the badge to a second line instead of
 * squeezing it.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.sm },
  struck: { textDecorationLine: 'line-through' },
  badge: { paddingHorizontal: spacing.sm, paddingVertical: 2, borderRadius: radius.sm },
});
