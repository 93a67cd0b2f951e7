/*
 * Draws one row of a radio group: an optional icon, a title and a radio mark. It keeps no state,
 * so the parent decides which row is checked and changes that in onPress.
 */
import { StyleSheet } from 'react-native';
import { Icon, type IconName } from '#/ui/Icon';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';

/** One of several ways, of which one is chosen. */
export function Choice({
  icon,
  title,
  label = title,
  checked,
  disabled,
  onPress,
}: {
  icon?: IconName;
  /**
   * Also read out when no label is given.
   */
  title: string;
  /** What is read out. */
  label?: string;
  /**
   * Shown by the border, by the shape of the mark and by its colour, and told to screen readers
   * through aria-checked.
   */
  checked: boolean;
  /**
   * Handed to Tap, and also fades the row to half its opacity.
   */
  disabled?: boolean;
  onPress: () => void;
}) {
  const colors = useColors();
  return (
    <Tap
      role="radio"
      aria-checked={checked}
      aria-label={label}
      disabled={disabled}
      onPress={onPress}
      style={[
        styles.choice,
        { backgroundColor: colors.surface, borderColor: checked ? colors.primary : colors.border },
        disabled && styles.disabled,
      ]}
    >
      {icon && <Icon name={icon} size={iconSize.lg} color={colors.primary} />}
      <Txt weight="semibold" style={styles.title}>
        {title}
      </Txt>
      <Icon
        name={checked ? 'radio-button-on' : 'radio-button-off'}
        size={iconSize.lg}
        color={checked ? colors.primary : colors.textSecondary}
      />
    </Tap>
  );
}

/**
 * A minimum height, not a fixed one, lets the row grow when a long title wraps.
 */
const styles = StyleSheet.create({
  choice: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 56,
    paddingHorizontal: spacing.md,
    borderWidth: 1.5,
    borderRadius: radius.lg,
  },
  disabled: { opacity: 0.5 },
  title: { flex: 1 },
});
