import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet } from 'react-native';
import { CartAddIcon } from '#/features/marketplace/CartAddIcon';
import { Icon } from '#/ui/Icon';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import type { CartAddition } from '../use-add-to-cart';

/** Puts what is shown into the cart, and says how that went. */
export function AddToCartButton({
  addition: { run, isAdding, isAdded },
  available = true,
  iconOnly = false,
}: {
  addition: CartAddition;
  available?: boolean;
  iconOnly?: boolean;
}) {
  const colors = useColors();
  const { t } = useTranslation('beauty');
  const color = colors.primaryContrast;
  const isOff = !available || isAdding;
  const name = t(available ? 'productDetail.addToCartButtonLabel' : 'productDetail.outOfStock');
  const text = isAdded ? t('productDetail.addedToCartLabel') : name;

  let icon = (
    <CartAddIcon
      size={iconSize.md}
      color={color}
      badgeBackground={color}
      badgePlusColor={colors.primary}
    />
  );
  if (!available) icon = <Icon name="close" size={iconSize.md} color={color} />;
  else if (isAdding) icon = <ActivityIndicator aria-hidden size="small" color={color} />;
  else if (isAdded) icon = <Icon name="checkmark" size={iconSize.md} color={color} />;

  return (
    <Tap
      aria-label={name}
      aria-busy={isAdding}
      disabled={isOff}
      onPress={run}
      style={[styles.button, { backgroundColor: colors.primary }, isOff && styles.off]}
    >
      {icon}
      {!iconOnly && !isAdding && (
        <Txt weight="semibold" color="primaryContrast" aria-live="polite">
          {text}
        </Txt>
      )}
    </Tap>
  );
}

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    minHeight: 48,
    minWidth: 56,
    paddingHorizontal: spacing.md,
    borderRadius: radius.md,
  },
  off: { opacity: 0.5 },
});
