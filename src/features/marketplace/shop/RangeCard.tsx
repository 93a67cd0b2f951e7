import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { TileCard } from '#/features/catalog/components/TileCard';
import { formatPrice, rangeCover } from '#/features/catalog/product-cards';
import type { ShopRange } from '#/features/catalog/ranges/ranges';
import { Txt } from '#/ui/Txt';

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
  const { t } = useTranslation('beauty');
  const priced = range.product_range_items.flatMap(({ products }) =>
    products?.price_amount == null
      ? []
      : { amount: products.price_amount, currency: products.price_currency },
  );
  const sum = priced.reduce((total, { amount }) => total + amount, 0);
  return (
    <TileCard
      name={range.name}
      photo={rangeCover(range)}
      width={width}
      onPress={() => router.push({ pathname: '/(app)/gamme/[id]', params: { id: range.id } })}
      onAddToCart={onAddToCart}
    >
      {priced[0] && (
        <Txt size="sm" weight="bold">
          {formatPrice(sum, priced[0].currency)}
        </Txt>
      )}
      <Txt size="xs" color="textSecondary">
        {t('addRange.productsCount', { count: range.product_range_items.length })}
      </Txt>
    </TileCard>
  );
}
