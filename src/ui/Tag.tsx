import { StyleSheet, View } from 'react-native';
import { Icon, type IconName } from './Icon';
import { Txt } from './Txt';
import { useColors } from './theme';
import { iconSize, radius, spacing } from './tokens';

/** A short fact in a pill, to be read and not pressed. */
export function Tag({
  text,
  icon,
  danger,
  quiet,
  small,
}: {
  text: string;
  icon?: IconName;
  danger?: boolean;
  /** In grey, for what should not draw the eye. */
  quiet?: boolean;
  /** For beside a title. */
  small?: boolean;
}) {
  const colors = useColors();
  const color = danger ? 'danger' : quiet ? 'textSecondary' : 'primary';
  const backgroundColor = danger
    ? `${colors.danger}1A`
    : quiet
      ? `${colors.border}80`
      : colors.primaryTint;
  return (
    <View style={[styles.tag, small && styles.small, { backgroundColor }]}>
      {icon && <Icon name={icon} size={iconSize.sm} color={colors[color]} />}
      <Txt
        size={small ? 'xs' : 'sm'}
        weight={small ? 'semibold' : 'medium'}
        color={color}
        style={styles.text}
      >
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
    borderRadius: radius.lg,
  },
  small: { paddingHorizontal: spacing.sm },
  text: { flexShrink: 1 },
});
