import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { formatPrice } from '#/features/catalog/product-cards';
import { Card } from '#/ui/Card';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { spacing } from '#/ui/tokens';
import { AmountRow } from '../AmountRow';
import { itemTitle } from '../item-title';
import type { OrderPreview } from './order';

/** What is ordered from whom, and what it comes to. */
export function OrderSummary({ order }: { order: OrderPreview }) {
  const colors = useColors();
  const { t } = useTranslation('marketplace');
  const { city, country } = order.shop?.address ?? {};
  const place = [city, country].filter(Boolean).join(', ');
  return (
    <>
      <View>
        <Txt heading={2} size="lg" weight="bold">
          {t('checkout.title', { shop: order.shop?.name ?? '' })}
        </Txt>
        {place !== '' && (
          <Txt size="sm" color="textSecondary">
            {place}
          </Txt>
        )}
      </View>
      <Card>
        {order.lines.map((line) => (
          <View key={line.id}>
            <AmountRow
              label={itemTitle(line)}
              amount={formatPrice(line.unit_amount * line.quantity, line.currency)}
            />
            {!line.available && (
              <Txt size="sm" color="danger">
                {t('cart.itemUnavailable')}
              </Txt>
            )}
          </View>
        ))}
        {order.promo_code && (
          <AmountRow
            color="success"
            label={t('checkout.discountLabel', { code: order.promo_code })}
            amount={`-${formatPrice(order.discount, order.currency)}`}
          />
        )}
        <View style={[styles.total, { borderTopColor: colors.border }]}>
          <AmountRow
            strong
            label={t('checkout.totalLabel')}
            amount={formatPrice(order.total, order.currency)}
          />
        </View>
      </Card>
    </>
  );
}

const styles = StyleSheet.create({
  total: { borderTopWidth: 1, paddingTop: spacing.sm },
});
