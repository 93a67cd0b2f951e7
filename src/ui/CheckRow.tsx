/*
 * Draws a checkbox and its label as one pressable row. It keeps no state: a press reports the
 * wanted value, and the tick changes once the parent passes it back as `checked`.
 */
import { StyleSheet } from 'react-native';
import { Icon } from './Icon';
import { Tap } from './Tap';
import { Txt } from './Txt';
import { useColors } from './theme';
import { iconSize, minTouchTarget, spacing } from './tokens';

/** A box to tick, with what it says yes to. */
export function CheckRow({
  label,
  checked,
  disabled,
  onChange,
}: {
  label: string;
  checked: boolean;
  disabled?: boolean;
  /**
   * Receives the opposite of the current `checked`: true when an empty box is pressed.
   */
  onChange: (checked: boolean) => void;
}) {
  const colors = useColors();
  return (
    <Tap
      role="checkbox"
      aria-label={label}
      aria-checked={checked}
      disabled={disabled}
      onPress={() => onChange(!checked)}
      style={styles.row}
    >
      <Icon
        name={checked ? 'checkbox' : 'square-outline'}
        size={iconSize.lg}
        color={checked ? colors.primary : colors.textSecondary}
      />
      <Txt size="sm" style={styles.label}>
        {label}
      </Txt>
    </Tap>
  );
}

/**
 * `flex: 1` makes a long label wrap in the space beside the box.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, minHeight: minTouchTarget },
  label: { flex: 1 },
});
