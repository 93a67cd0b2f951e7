import type { PressableProps, View } from 'react-native';

const ignorePress = () => {};

/**
 * How a control that can be pressed tells its state. Browsers take the focus from a button that turns
 * `disabled`, and know neither hints nor values of buttons: they are told by attributes. `onIdlePress` hears of
 * presses while it is disabled.
 */
export function pressState(
  {
    disabled,
    accessibilityHint,
    accessibilityValue,
    ref,
    ...press
  }: PressableProps & { ref?: (node: View | null) => void },
  onIdlePress = ignorePress,
): PressableProps & {
  ref: (node: View | null) => void;
} {
  const description = [accessibilityValue?.text, accessibilityHint].filter(Boolean).join(', ');
  const tell = (node: View | null) => {
    const element = node as unknown as HTMLElement | null;
    setAttribute(element, 'aria-disabled', disabled ? 'true' : '');
    setAttribute(element, 'aria-description', description);
    ref?.(node);
  };
  return {
    ...press,
    ...(disabled && {
      // The keyboard passes it by, but can stay where it is.
      tabIndex: -1,
      onPress: onIdlePress,
      onLongPress: undefined,
    }),
    ref: tell,
  };
}

function setAttribute(element: HTMLElement | null, name: string, value: string) {
  if (value) element?.setAttribute(name, value);
  else element?.removeAttribute(name);
}
