/*
 * Draws a pressable area around a single icon and hands the remaining press props on to `Tap`. The
 * icon is hidden from screen readers, so the required `label` names the control.
 */
import { StyleSheet } from 'react-native';
import { Icon, type IconName } from './Icon';
import { Tap, type TapProps } from './Tap';
import { type ColorRole, useColors } from './theme';
import { iconSize, minTouchTarget, radius } from './tokens';

export interface IconButtonProps extends Omit<TapProps, 'children'> {
  icon: IconName;
  /** What pressing it does, for screen readers. */
  label: string;
  color?: ColorRole;
  size?: number;
}

/**
 * `press` is spread after `aria-label`, so an `aria-label` among the props would replace `label`.
 * `disabled` and `style` are taken out first because both feed the style list, where the caller's
 * `style` comes last and wins.
 */
export function IconButton({
  icon,
  label,
  color = 'textPrimary',
  size = iconSize.lg,
  style,
  disabled,
  ...press
}: IconButtonProps) {
  const colors = useColors();
  return (
    <Tap
      aria-label={label}
      {...press}
      disabled={disabled}
      style={[styles.target, disabled && styles.disabled, style]}
    >
      <Icon name={icon} size={size} color={colors[color]} />
    </Tap>
  );
}

const styles = StyleSheet.create({
  target: {
    minWidth: minTouchTarget,
    minHeight: minTouchTarget,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
  },
  disabled: { opacity: 0.45 },
});
