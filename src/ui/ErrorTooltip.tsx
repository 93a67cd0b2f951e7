import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Icon } from './Icon';
import { Txt } from './Txt';
import { useColors } from './theme';
import { iconSize, radius, spacing } from './tokens';

/** An error or a hint beside a field or a form; nothing without a message. */
export function ErrorTooltip({
  message,
  variant = 'error',
  id,
  style,
}: {
  message?: string | null;
  variant?: 'error' | 'hint';
  /** For the `aria-describedby` of what the message is about. */
  id?: string;
  style?: StyleProp<ViewStyle>;
}) {
  const colors = useColors();
  if (!message) return null;
  const hint = variant === 'hint';
  const tone = hint ? 'success' : 'danger';
  return (
    <View
      id={id}
      role={hint ? undefined : 'alert'}
      // Phones announce only what is marked as live.
      aria-live={hint ? undefined : 'assertive'}
      style={[
        styles.box,
        { borderColor: colors[tone], backgroundColor: `${colors[tone]}1A` },
        style,
      ]}
    >
      <Icon
        name={hint ? 'information-circle' : 'alert-circle'}
        size={iconSize.sm}
        color={colors[tone]}
        style={styles.icon}
      />
      <Txt size="sm" weight="semibold" color={tone} style={styles.text}>
        {message}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: spacing.xs,
    borderWidth: 1,
    borderRadius: radius.md,
    paddingHorizontal: spacing.sm,
    paddingVertical: spacing.xs,
  },
  icon: { marginTop: 2 },
  text: { flex: 1 },
});
