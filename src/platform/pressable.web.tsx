/*
 * Builds a pressable view straight on the press hook of react-native-web. The props go into a
 * memoized config, the hook turns that into event handlers, and these are spread on a plain
 * `View`. The hook reports the start and end of a press through `setPressed`, which renders again
 * so that `style` and `children` given as functions see the new state.
 */
import { useMemo, useState } from 'react';
import { type PressableProps, StyleSheet, View, type ViewStyle } from 'react-native';
import usePressEvents from 'react-native-web/dist/modules/usePressEvents';

/**
 * `alsoLongPress` returns handlers of these names.
 */
interface OnWeb {
  onContextMenu?: (event: unknown) => void;
  onKeyDown?: (event: unknown) => void;
}

/**
 * Answers presses just as React Native's own, but doesn't watch for a pointer above it or the focus: with six of
 * these in every row of a list, that is felt in scrolling.
 */
export function Pressable({
  delayLongPress,
  disabled,
  onLongPress,
  onPress,
  onPressIn,
  onPressOut,
  onContextMenu,
  onKeyDown,
  style,
  tabIndex = disabled ? -1 : 0,
  children,
  ...view
}: PressableProps & OnWeb) {
  const [pressed, setPressed] = useState(false);
  const config = useMemo(
    () => ({
      delayLongPress,
      disabled,
      onLongPress,
      onPress,
      onPressChange: setPressed,
      onPressStart: onPressIn,
      onPressEnd: onPressOut,
    }),
    [delayLongPress, disabled, onLongPress, onPress, onPressIn, onPressOut],
  );
  const press = usePressEvents(null, config);
  // Spread after `press`, these replace its two handlers of the same names, so each must call the
  // hook's own first.
  const own = {
    onContextMenu: (event: unknown) => {
      press.onContextMenu(event);
      onContextMenu?.(event);
    },
    onKeyDown: (event: unknown) => {
      press.onKeyDown(event);
      onKeyDown?.(event);
    },
  };
  return (
    <View
      {...view}
      {...press}
      {...own}
      aria-disabled={disabled ?? undefined}
      tabIndex={tabIndex}
      style={[
        disabled ? styles.disabled : styles.active,
        typeof style === 'function' ? style({ pressed }) : style,
      ]}
    >
      {typeof children === 'function' ? children({ pressed }) : children}
    </View>
  );
}

/**
 * With `box-none` the disabled view itself takes no pointer, while its children still can.
 */
const styles = StyleSheet.create({
  active: { cursor: 'pointer', touchAction: 'manipulation' } as ViewStyle,
  disabled: { pointerEvents: 'box-none' },
});
