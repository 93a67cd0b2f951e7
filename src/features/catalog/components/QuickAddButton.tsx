import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { CartAddIcon } from '#/features/marketplace/CartAddIcon';
import { Icon } from '#/ui/Icon';
import { Tap } from '#/ui/Tap';
import { useColors } from '#/ui/theme';
import { hitSlop, iconSize, minTouchTarget, radius } from '#/ui/tokens';
import { useAddToCart } from '../use-add-to-cart';

/** In the corner of a tile: puts what it shows into the cart. */
export function QuickAddButton({ onAdd }: { onAdd: () => Promise<unknown> }) {
  const colors = useColors();
  const { t } = useTranslation('beauty');
  const { run, isAdding, isAdded } = useAddToCart(onAdd);
  const color = colors.primaryContrast;
  let icon = (
    <CartAddIcon
      size={iconSize.sm}
      color={color}
      badgeBackground={color}
      badgePlusColor={colors.primary}
    />
  );
  if (isAdding) icon = <ActivityIndicator aria-hidden size="small" color={color} />;
  else if (isAdded) icon = <Icon name="checkmark" size={iconSize.sm} color={color} />;
  return (
    <Tap
      aria-label={t('productDetail.addToCartButtonLabel')}
      hitSlop={hitSlop}
      aria-busy={isAdding}
      onPress={run}
      style={styles.add}
    >
      <View style={[styles.circle, { backgroundColor: colors.primary }]}>{icon}</View>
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
