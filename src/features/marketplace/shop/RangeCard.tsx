/*
 * Shows a range as a tile that opens it, with a total worked out from its products. Price and
 * count are each built once and used both as visible lines and in the tile's `about` text.
 */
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
  onAddToCart?: () => Promise<unknown>;
}) {
  const { t } = useTranslation('beauty');
  // Items whose product is absent or has no price drop out of the sum, while a price of 0 stays
  // in.
  const priced = range.product_range_items.flatMap(({ products }) =>
    products?.price_amount == null
      ? []
      : { amount: products.price_amount, currency: products.price_currency },
  );
  const sum = priced.reduce((total, { amount }) => total + amount, 0);
  // Prices of 1200, none and 800 give 2000, beside a count of 3, since the count takes in unpriced
  // items. With nothing priced, no price is shown instead of a zero.
  const price = priced[0] && formatPrice(sum, priced[0].currency);
  const count = t('addRange.productsCount', { count: range.product_range_items.length });
  return (
    <TileCard
      name={range.name}
      about={[price, count].filter(Boolean).join(', ')}
      photo={rangeCover(range)}
      width={width}
      onPress={() => router.push({ pathname: '/(app)/gamme/[id]', params: { id: range.id } })}
      onAddToCart={onAddToCart}
    >
      {price && (
        <Txt size="sm" weight="bold">
          {price}
        </Txt>
      )}
      <Txt size="xs" color="textSecondary">
        {count}
      </Txt>
    </TileCard>
  );
}
