import { router } from 'expo-router';
import type { ActiveActor } from '#/core/actor';
import { ProductCard } from '#/features/catalog/components/ProductCard';
import type { ProductCardRow } from '#/features/catalog/product-cards';
import type { ShopRange } from '#/features/catalog/ranges/ranges';
import { addAllToCart } from '../cart';
import { RangeCard } from './RangeCard';

/** A product or a range, with a button that puts it into the cart. */
export function ShopTile({
  item,
  width,
  buyer,
}: {
  item: ProductCardRow | ShopRange;
  width: number;
  /** None for the shop's own team. */
  buyer: ActiveActor | null;
}) {
  const isRange = 'product_range_items' in item;
  const productIds = isRange
    ? item.product_range_items.map(({ product_id }) => product_id)
    : [item.id];
  const onAddToCart =
    buyer && productIds.length > 0 ? () => addAllToCart(buyer, productIds) : undefined;
  if (isRange) return <RangeCard range={item} width={width} onAddToCart={onAddToCart} />;
  return (
    <ProductCard
      item={item}
      width={width}
      onPress={() => router.push({ pathname: '/(app)/produit/[id]', params: { id: item.id } })}
      onAddToCart={onAddToCart}
    />
  );
}
