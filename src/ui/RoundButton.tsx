/*
 * Draws a round icon button with absolute position, which the caller places through `style`; the
 * other press props go on to `Tap`.
 */
import { StyleSheet } from 'react-native';
import { Icon, type IconName } from './Icon';
import { onDark, shade } from './palette';
import { Tap, type TapProps } from './Tap';
import { iconSize, minTouchTarget, radius } from './tokens';

/** A button that floats over a picture. */
export function RoundButton({
  icon,
  label,
  style,
  ...press
}: Omit<TapProps, 'children'> & { icon: IconName; label: string }) {
  // `style` is taken out of `press` and put last, so callers add to the base style or override
  // parts of it without losing the rest.
  return (
    <Tap aria-label={label} {...press} style={[styles.button, style]}>
      <Icon name={icon} size={iconSize.lg} color={onDark} />
    </Tap>
  );
}

const styles = StyleSheet.create({
  button: {
    position: 'absolute',
    minWidth: minTouchTarget,
    minHeight: minTouchTarget,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
    backgroundColor: shade,
  },
});
