import { StyleSheet, View } from 'react-native';
import { Icon, type IconName } from './Icon';
import { RowWords, rowStyle } from './parts/row';
import { Tap } from './Tap';
import { useColors } from './theme';
import { iconSize } from './tokens';

export interface Action {
  label: string;
  /** What it means, or why it is disabled. */
  subtitle?: string;
  icon?: IconName;
  /** For actions that can't be undone. */
  danger?: boolean;
  /** Marks the choice in use, where the actions are choices. */
  selected?: boolean;
  disabled?: boolean;
  onPress: () => void;
}

/** The rows of a menu, usually in a `BottomSheet`. */
export function ActionList({ actions }: { actions: readonly Action[] }) {
  return (
    <View>
      {actions.map((action) => (
        <ActionRow key={action.label} {...action} />
      ))}
    </View>
  );
}

function ActionRow({ label, subtitle, icon, danger, selected, disabled, onPress }: Action) {
  const colors = useColors();
  const color = danger ? 'danger' : 'textPrimary';
  const dimmed = disabled && styles.disabled;
  return (
    <Tap
      aria-label={label}
      aria-pressed={selected}
      accessibilityHint={subtitle}
      disabled={disabled}
      onPress={onPress}
      style={styles.row}
    >
      {icon && (
        <View style={dimmed}>
          <Icon name={icon} size={iconSize.lg} color={colors[color]} />
        </View>
      )}
      <RowWords
        title={label}
        subtitle={subtitle}
        color={color}
        weight={selected ? 'semibold' : 'regular'}
        style={dimmed}
      />
      {selected && <Icon name="checkmark" size={iconSize.md} color={colors.primary} />}
    </Tap>
  );
}

const styles = StyleSheet.create({
  row: { ...rowStyle, minHeight: 52 },
  disabled: { opacity: 0.45 },
});
