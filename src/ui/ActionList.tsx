import { StyleSheet, View } from 'react-native';
import { Icon, type IconName } from './Icon';
import { Tap } from './Tap';
import { Txt } from './Txt';
import { useColors } from './theme';
import { iconSize, spacing } from './tokens';

export interface Action {
  label: string;
  icon?: IconName;
  /** For what cannot be taken back. */
  danger?: boolean;
  /** Marks the choice in use, where the actions are choices. */
  selected?: boolean;
  disabled?: boolean;
  onPress: () => void;
}

/** The rows of a menu, usually in a `BottomSheet`. */
export function ActionList({ actions }: { actions: readonly Action[] }) {
  const colors = useColors();
  return (
    <View>
      {actions.map((action) => {
        const color = action.danger ? 'danger' : 'textPrimary';
        return (
          <Tap
            key={action.label}
            aria-pressed={action.selected}
            disabled={action.disabled}
            onPress={action.onPress}
            style={[styles.row, action.disabled && styles.disabled]}
          >
            {action.icon && <Icon name={action.icon} size={iconSize.lg} color={colors[color]} />}
            <Txt
              color={color}
              weight={action.selected ? 'semibold' : 'regular'}
              style={styles.label}
            >
              {action.label}
            </Txt>
            {action.selected && <Icon name="checkmark" size={iconSize.md} color={colors.primary} />}
          </Tap>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    minHeight: 52,
    paddingVertical: spacing.sm,
  },
  disabled: { opacity: 0.45 },
  label: { flex: 1 },
});
