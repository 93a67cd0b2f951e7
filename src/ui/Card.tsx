import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Tap } from './Tap';
import { useColors } from './theme';
import { radius, spacing } from './tokens';

/** What belongs together on a screen. */
export function Card({
  highlighted,
  onPress,
  label,
  hint,
  style,
  children,
}: {
  highlighted?: boolean;
  /** For a card that is pressed as a whole. */
  onPress?: () => void;
  /** What screen readers say in place of its content. */
  label?: string;
  /** What they say after it. */
  hint?: string;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}) {
  const colors = useColors();
  const look = [
    styles.card,
    { backgroundColor: colors.surface, borderColor: colors.border },
    highlighted && { backgroundColor: colors.primaryTint, borderColor: colors.primary },
    style,
  ];
  if (onPress) {
    return (
      <Tap aria-label={label} accessibilityHint={hint} onPress={onPress} style={look}>
        {children}
      </Tap>
    );
  }
  return (
    <View {...(label && { role: 'group', 'aria-label': label })} style={look}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.sm, padding: spacing.md, borderWidth: 1, borderRadius: radius.lg },
});
