import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { coverOf, formatPrice } from '#/features/catalog/product-cards';
import { CachedImage } from '#/ui/CachedImage';
import { Icon } from '#/ui/Icon';
import { IconButton } from '#/ui/IconButton';
import { resolveStoredImageUrl } from '#/ui/media/stored-media';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import type { CartLine } from '../cart';

/** A product of the cart, with how many of it. */
export function CartRow({
  line: { isAvailable, products: product, product_variants: variant },
  quantity,
  busy,
  onChange,
}: {
  line: CartLine;
  quantity: number;
  busy: boolean;
  onChange: (by: number) => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('marketplace');
  const price = variant?.price_amount ?? product.price_amount ?? 0;
  return (
    <View style={[styles.row, { borderTopColor: colors.border }]}>
      <CachedImage
        source={{ uri: resolveStoredImageUrl(coverOf(product.product_media)) }}
        style={[styles.photo, { backgroundColor: colors.border }]}
      />
      <View style={styles.words}>
        <Txt weight="medium" numberOfLines={1}>
          {product.name}
        </Txt>
        {variant?.label && (
          <Txt size="sm" color="textSecondary">
            {variant.label}
          </Txt>
        )}
        {!isAvailable && (
          <View style={styles.unavailable}>
            <Icon name="close-circle" size={iconSize.sm} color={colors.danger} />
            <Txt size="sm" color="danger">
              {t('cart.itemUnavailable')}
            </Txt>
          </View>
        )}
        <Txt size="sm" weight="semibold">
          {formatPrice(price, product.price_currency)}
        </Txt>
        <View style={styles.controls}>
          <IconButton
            removesRow
            icon="remove-circle-outline"
            color="primary"
            label={t('cart.decreaseLabel')}
            disabled={busy}
            onPress={() => onChange(-1)}
          />
          <Txt weight="semibold" center style={styles.quantity}>
            {quantity}
          </Txt>
          <IconButton
            icon="add-circle-outline"
            color="primary"
            label={t('cart.increaseLabel')}
            disabled={busy}
            onPress={() => onChange(1)}
          />
          <View style={styles.remove}>
            <IconButton
              removesRow
              icon="trash-outline"
              size={iconSize.md}
              color="danger"
              label={t('cart.removeLabel')}
              disabled={busy}
              onPress={() => onChange(-Infinity)}
            />
          </View>
        </View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  // Where the words are large, they stand below the photo.
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: 12,
    paddingTop: spacing.md,
    borderTopWidth: 1,
  },
  photo: { width: 72, height: 72, borderRadius: radius.md },
  words: { flexGrow: 1, flexShrink: 1, flexBasis: 150, gap: 2 },
  unavailable: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  // The buttons' own room reaches to the edge of the words.
  controls: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', marginLeft: -10 },
  quantity: { minWidth: 32 },
  remove: { marginLeft: 'auto' },
});
