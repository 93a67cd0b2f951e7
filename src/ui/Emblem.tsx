import { StyleSheet, View } from 'react-native';
import { Icon, type IconName } from './Icon';
import { type ColorRole, useColors } from './theme';
import { iconSize, radius } from './tokens';

/** The picture above a message that has a screen, or the room of a list, to itself. */
export function Emblem({ icon, color = 'primary' }: { icon: IconName; color?: ColorRole }) {
  const colors = useColors();
  return (
    <View style={[styles.emblem, { backgroundColor: `${colors[color]}1A` }]}>
      <Icon name={icon} size={iconSize.xl} color={colors[color]} />
    </View>
  );
}

const styles = StyleSheet.create({
  emblem: {
    width: 64,
    height: 64,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
