import { Animated, StyleSheet, View } from 'react-native';
import { usePresence } from './motion';
import { Tap } from './Tap';
import { Txt } from './Txt';
import { useColors } from './theme';
import { minTouchTarget, radius, spacing } from './tokens';

/** A setting that is on or off. The whole row switches it. */
export function ToggleRow({
  title,
  subtitle,
  label = title,
  value,
  onChange,
  disabled,
}: {
  title: string;
  /** For screen readers, where the title says too little. */
  label?: string;
  subtitle?: string;
  value: boolean;
  onChange: (value: boolean) => void;
  disabled?: boolean;
}) {
  return (
    <Tap
      role="switch"
      aria-label={label}
      aria-checked={value}
      accessibilityHint={subtitle}
      disabled={disabled}
      onPress={() => onChange(!value)}
      style={[styles.row, disabled && styles.disabled]}
    >
      <View style={styles.words}>
        <Txt>{title}</Txt>
        {subtitle && (
          <Txt size="sm" color="textSecondary">
            {subtitle}
          </Txt>
        )}
      </View>
      <Track value={value} />
    </Tap>
  );
}

/** The switch alone, for a row that has other controls. */
export function Switch({
  label,
  value,
  onChange,
  disabled,
}: {
  label: string;
  value: boolean;
  onChange: (value: boolean) => void;
  disabled?: boolean;
}) {
  return (
    <Tap
      role="switch"
      aria-label={label}
      aria-checked={value}
      disabled={disabled}
      onPress={() => onChange(!value)}
      style={[styles.alone, disabled && styles.disabled]}
    >
      <Track value={value} />
    </Tap>
  );
}

function Track({ value }: { value: boolean }) {
  const colors = useColors();
  const { progress } = usePresence(value);
  const shift = progress.interpolate({ inputRange: [0, 1], outputRange: [0, 20] });
  return (
    <View
      style={[styles.track, { backgroundColor: value ? colors.primary : colors.textSecondary }]}
    >
      <Animated.View
        style={[
          styles.thumb,
          { backgroundColor: colors.background, transform: [{ translateX: shift }] },
        ]}
      />
    </View>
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
  alone: { minWidth: minTouchTarget, minHeight: minTouchTarget, justifyContent: 'center' },
  disabled: { opacity: 0.45 },
  words: { flex: 1, gap: 2 },
  track: { width: 46, height: 26, padding: 3, borderRadius: radius.full },
  thumb: { width: 20, height: 20, borderRadius: radius.full },
});
