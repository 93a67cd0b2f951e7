import { ActivityIndicator } from 'react-native';
import { CartAddIcon } from '#/features/marketplace/CartAddIcon';
import { Icon } from '#/ui/Icon';
import { useColors } from '#/ui/theme';
import type { CartAddition } from '../use-add-to-cart';

/** On a button in the primary colour: a cart, and then how the addition to it goes. */
export function AdditionIcon({
  addition: { isAdding, isAdded },
  size,
}: {
  addition: CartAddition;
  size: number;
}) {
  const { primary, primaryContrast: color } = useColors();
  if (isAdding) return <ActivityIndicator aria-hidden size="small" color={color} />;
  if (isAdded) return <Icon name="checkmark" size={size} color={color} />;
  return <CartAddIcon size={size} color={color} badgeBackground={color} badgePlusColor={primary} />;
}
