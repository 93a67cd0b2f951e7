import type { ReactNode } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { usePresence } from './motion';
import { RowWords, rowStyle } from './parts/row';
import { Tap, type TapProps } from './Tap';
import { useColors } from './theme';
import { minTouchTarget, radius } from './tokens';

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
    <Switch
      label={label}
      accessibilityHint={subtitle}
      value={value}
      onChange={onChange}
      disabled={disabled}
      style={styles.row}
    >
      <RowWords title={title} subtitle={subtitle} />
    </Switch>
  );
}

/** The switch alone, for a row that has other controls. */
export function Switch({
  label,
  value,
  onChange,
  disabled,
  style = styles.alone,
  children,
  ...tap
}: {
  label: string;
  value: boolean;
  onChange: (value: boolean) => void;
  children?: ReactNode;
} & Omit<TapProps, 'onPress' | 'children'>) {
  return (
    <Tap
      role="switch"
      aria-label={label}
      aria-checked={value}
      {...tap}
      disabled={disabled}
      onPress={() => onChange(!value)}
      style={[style, disabled && styles.disabled]}
    >
      {children}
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
  row: rowStyle,
  alone: { minWidth: minTouchTarget, minHeight: minTouchTarget, justifyContent: 'center' },
  disabled: { opacity: 0.45 },
  track: { width: 46, height: 26, padding: 3, borderRadius: radius.full },
  thumb: { width: 20, height: 20, borderRadius: radius.full },
});
