import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { CartAddIcon } from '#/features/marketplace/CartAddIcon';
import { Tap } from '#/ui/Tap';
import { useColors } from '#/ui/theme';
import { hitSlop, iconSize, minTouchTarget, radius } from '#/ui/tokens';

/** In the corner of a tile: puts what it shows into the cart. */
export function QuickAddButton({ onPress }: { onPress: () => void }) {
  const colors = useColors();
  const { t } = useTranslation('beauty');
  return (
    <Tap
      aria-label={t('productDetail.addToCartButtonLabel')}
      hitSlop={hitSlop}
      onPress={onPress}
      style={styles.add}
    >
      <View style={[styles.circle, { backgroundColor: colors.primary }]}>
        <CartAddIcon
          size={iconSize.sm}
          color={colors.primaryContrast}
          badgeBackground={colors.primaryContrast}
          badgePlusColor={colors.primary}
        />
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
