import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { Icon } from './Icon';
import { Tap } from './Tap';
import { Txt } from './Txt';
import { useColors } from './theme';
import { iconSize, minTouchTarget, spacing } from './tokens';

/** Shows the rest of what is above it, and hides it again. */
export function MoreToggle({
  text,
  label = text,
  expanded,
  onChange,
  style,
}: {
  text: string;
  /** For screen readers, where the text has more than they need. */
  label?: string;
  expanded: boolean;
  onChange: (expanded: boolean) => void;
  style?: StyleProp<ViewStyle>;
}) {
  const colors = useColors();
  return (
    <Tap
      aria-label={label}
      aria-expanded={expanded}
      onPress={() => onChange(!expanded)}
      style={[styles.toggle, style]}
    >
      <Txt size="sm" weight="semibold" color="primary">
        {text}
      </Txt>
      <Icon
        name={expanded ? 'chevron-up' : 'chevron-down'}
        size={iconSize.sm}
        color={colors.primary}
      />
    </Tap>
  );
}

const styles = StyleSheet.create({
  toggle: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    minHeight: minTouchTarget,
  },
});
