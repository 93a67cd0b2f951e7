import { StyleSheet, View } from 'react-native';
import { Icon } from '#/ui/Icon';
import { radius } from '#/ui/tokens';

/** A cart with a plus at its corner. */
export function CartAddIcon({
  size,
  color,
  badgeBackground,
  badgePlusColor,
}: {
  size: number;
  color: string;
  badgeBackground: string;
  badgePlusColor: string;
}) {
  const badge = size * 0.6;
  return (
    <View style={{ width: size, height: size }}>
      <Icon name="cart-outline" size={size} color={color} />
      <View
        style={[styles.badge, { width: badge, height: badge, backgroundColor: badgeBackground }]}
      >
        <Icon name="add" size={size * 0.5} color={badgePlusColor} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: {
    position: 'absolute',
    right: -3,
    bottom: -3,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
  },
});
