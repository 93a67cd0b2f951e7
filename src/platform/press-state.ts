import type { PressableProps } from 'react-native';

/**
 * How a control that can be pressed tells its state: phones take it as it is given. `onIdlePress` hears of presses
 * while it is disabled.
 */
export const pressState = (press: PressableProps, onIdlePress?: () => void): PressableProps =>
  press.disabled && onIdlePress
    ? {
        ...press,
        // Or it would hear nothing, and what lies below it would be pressed.
        disabled: undefined,
        accessibilityState: { ...press.accessibilityState, disabled: true },
        onPress: onIdlePress,
        onLongPress: undefined,
      }
    : press;
