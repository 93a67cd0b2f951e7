/*
 * Draws one radio option as a pressable row; it keeps no state, so the caller decides which row is
 * checked.
 */
import { StyleSheet } from 'react-native';
import { Icon } from './Icon';
import { RowWords, rowStyle } from './parts/row';
import { Tap } from './Tap';
import { useColors } from './theme';
import { iconSize } from './tokens';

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
  /**
   * Shown by icon, colour and weight together, so the choice does not hang on colour alone.
   */
  checked: boolean;
  disabled?: boolean;
  /**
   * A checked row is not disabled, so this can also come for the choice that already holds.
   */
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
      <RowWords title={title} subtitle={subtitle} weight={checked ? 'semibold' : 'regular'} />
    </Tap>
  );
}

const styles = StyleSheet.create({
  row: rowStyle,
  disabled: { opacity: 0.6 },
});
