import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Icon, type IconName } from '#/ui/Icon';
import { Tap, type TapProps } from '#/ui/Tap';
import { useColors } from '#/ui/theme';
import {
  cardShadow,
  iconSize,
  minTouchTarget,
  radius,
  spacing,
  webContentMaxWidth,
} from '#/ui/tokens';

/** The round button over a shop's screens. */
export function FloatingButton({
  icon,
  label,
  bottom = spacing.md,
  children,
  ...press
}: Omit<TapProps, 'style' | 'children'> & {
  icon: IconName;
  label: string;
  /** Above the screen's safe edge. */
  bottom?: number;
  /** Over its corner. */
  children?: ReactNode;
}) {
  const colors = useColors();
  const insets = useSafeAreaInsets();
  const { width } = useWindowDimensions();
  // Inside the content column of a wide window.
  const right = Math.max(0, (width - webContentMaxWidth) / 2) + spacing.md;
  return (
    <Tap
      aria-label={label}
      {...press}
      style={[
        styles.button,
        { right, bottom: insets.bottom + bottom, backgroundColor: colors.primary },
      ]}
    >
      <Icon name={icon} size={iconSize.lg} color={colors.primaryContrast} />
      {children}
    </Tap>
  );
}

const SIZE = minTouchTarget + spacing.md;
/** What a wide button leaves free at its end, to be pressed beside the floating one. */
export const FLOATING_BUTTON_ROOM = SIZE + spacing.sm;

const styles = StyleSheet.create({
  button: {
    position: 'absolute',
    width: SIZE,
    height: SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
    ...cardShadow,
  },
});
