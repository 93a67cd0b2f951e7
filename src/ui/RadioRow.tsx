import { StyleSheet, View } from 'react-native';
import { Icon } from './Icon';
import { Tap } from './Tap';
import { Txt } from './Txt';
import { useColors } from './theme';
import { iconSize, radius, spacing } from './tokens';

/** One of a few choices of which exactly one holds. */
export function RadioRow({
  title,
  subtitle,
  checked,
  disabled,
  onPress,
}: {
  title: string;
  subtitle?: string;
  checked: boolean;
  disabled?: boolean;
  onPress: () => void;
}) {
  const colors = useColors();
  return (
    <Tap
      role="radio"
      aria-label={title}
      aria-checked={checked}
      accessibilityHint={subtitle}
      disabled={disabled}
      onPress={onPress}
      style={[styles.row, disabled && styles.disabled]}
    >
      <Icon
        name={checked ? 'radio-button-on' : 'radio-button-off'}
        size={iconSize.lg}
        color={checked ? colors.primary : colors.textSecondary}
      />
      <View style={styles.words}>
        <Txt weight={checked ? 'semibold' : 'regular'}>{title}</Txt>
        {subtitle && (
          <Txt size="sm" color="textSecondary">
            {subtitle}
          </Txt>
        )}
      </View>
    </Tap>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    minHeight: 56,
    borderRadius: radius.md,
    paddingVertical: spacing.sm,
  },
  disabled: { opacity: 0.6 },
  words: { flex: 1, gap: 2 },
});
