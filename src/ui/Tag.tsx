import { StyleSheet, View } from 'react-native';
import { Icon, type IconName } from './Icon';
import { Txt } from './Txt';
import { useColors } from './theme';
import { iconSize, radius, spacing } from './tokens';

/** A short fact in a pill, to be read and not pressed. */
export function Tag({ text, icon, danger }: { text: string; icon?: IconName; danger?: boolean }) {
  const colors = useColors();
  const color = danger ? 'danger' : 'primary';
  return (
    <View
      style={[styles.tag, { backgroundColor: danger ? `${colors.danger}1A` : colors.primaryTint }]}
    >
      {icon && <Icon name={icon} size={iconSize.sm} color={colors[color]} />}
      <Txt size="sm" weight="medium" color={color} style={styles.text}>
        {text}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  tag: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: spacing.xs,
    maxWidth: '100%',
    paddingHorizontal: 12,
    paddingVertical: spacing.xs,
    borderRadius: radius.full,
  },
  text: { flexShrink: 1 },
});
