import type { Row } from '#/core/database.gen';

/** The columns of `products` that `ProductCard` shows. */
export const PRODUCT_CARD_COLUMNS =
  'id, name, brand, categories, price_amount, price_currency, compare_at_price_amount, rating_avg, rating_count, product_media(url, position, moderation_action)';

type Photo = Pick<Row<'product_media'>, 'url' | 'position' | 'moderation_action'>;

export interface ProductCardRow
  extends Pick<
    Row<'products'>,
    | 'id'
    | 'name'
    | 'price_amount'
    | 'price_currency'
    | 'compare_at_price_amount'
    | 'rating_avg'
    | 'rating_count'
  > {
  product_media: Photo[];
}

/** What moderation has hidden does not stand for a product: a small picture has no room to say so. */
const isShown = ({ moderation_action }: Photo) => moderation_action.length === 0;

/** The main photo of a product. */
export const coverOf = (photos: Photo[]) =>
  photos.find((photo) => photo.position === 0 && isShown(photo))?.url;

const inOrder = <T extends { position: number }>(items: T[]) =>
  items.toSorted((a, b) => a.position - b.position);

/** A range's own first photo, else the first photo of its first product that has any. */
export function rangeCover(range: {
  product_range_media: Photo[];
  product_range_items: { position: number; products: { product_media: Photo[] } | null }[];
}): string | undefined {
  return [
    range.product_range_media,
    ...inOrder(range.product_range_items).map(({ products }) => products?.product_media ?? []),
  ]
    .flatMap(inOrder)
    .find(isShown)?.url;
}

/** One decimal; a half rounds up, which `toFixed` does not promise. */
export const formatRating = (rating: number) => (Math.round(rating * 10) / 10).toFixed(1);

export const formatPrice = (amount: number, currency: string) => `${amount} ${currency}`;
