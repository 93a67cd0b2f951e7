import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Tap } from '#/ui/Tap';
import { useColors } from '#/ui/theme';
import { hitSlop, iconSize, minTouchTarget, radius } from '#/ui/tokens';
import { useAddToCart } from '../use-add-to-cart';
import { AdditionIcon } from './AdditionIcon';

/** In the corner of a tile: puts what it shows into the cart. */
export function QuickAddButton({ onAdd }: { onAdd: () => Promise<unknown> }) {
  const colors = useColors();
  const { t } = useTranslation('beauty');
  const addition = useAddToCart(onAdd);
  return (
    <Tap
      aria-label={t('productDetail.addToCartButtonLabel')}
      hitSlop={hitSlop}
      aria-busy={addition.isAdding}
      onPress={addition.run}
      style={styles.add}
    >
      <View style={[styles.circle, { backgroundColor: colors.primary }]}>
        <AdditionIcon addition={addition} size={iconSize.sm} />
      </View>
    </Tap>
  );
}

const styles = StyleSheet.create({
  add: {
    position: 'absolute',
    top: 0,
    right: 0,
    width: minTouchTarget,
    height: minTouchTarget,
    alignItems: 'center',
    justifyContent: 'center',
  },
  circle: {
    width: 32,
    height: 32,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
  },
});
