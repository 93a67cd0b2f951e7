import { useTranslation } from 'react-i18next';
import { StyleSheet } from 'react-native';
import { Icon } from '#/ui/Icon';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import type { CartAddition } from '../use-add-to-cart';
import { AdditionIcon } from './AdditionIcon';

/** Puts what is shown into the cart, and says how that went. */
export function AddToCartButton({
  addition,
  available: isInStock = true,
  isClosed = false,
  iconOnly = false,
}: {
  addition: CartAddition;
  available?: boolean;
  /** The shop sells nothing to this buyer now. */
  isClosed?: boolean;
  iconOnly?: boolean;
}) {
  const { run, isAdding, isAdded } = addition;
  const colors = useColors();
  const { t } = useTranslation('beauty');
  const available = isInStock && !isClosed;
  const isOff = !available || isAdding;
  const missing = isClosed ? 'notSold' : 'outOfStock';
  const name = t(`productDetail.${available ? 'addToCartButtonLabel' : missing}`);
  const text = isAdded ? t('productDetail.addedToCartLabel') : name;

  return (
    <Tap
      aria-label={name}
      aria-busy={isAdding}
      disabled={isOff}
      onPress={run}
      style={[styles.button, { backgroundColor: colors.primary }, isOff && styles.off]}
    >
      {available ? (
        <AdditionIcon addition={addition} size={iconSize.md} />
      ) : (
        <Icon name="close" size={iconSize.md} color={colors.primaryContrast} />
      )}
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
