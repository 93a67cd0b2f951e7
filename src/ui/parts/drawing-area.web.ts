import type { ViewStyle } from 'react-native';

/**
 * Props of a `View` over which a finger or mouse draws. A browser ends the gesture when the press moves
 * the focus, or when it takes the movement for scrolling.
 */
export const drawingArea = {
  onMouseDown: (event: MouseEvent) => event.preventDefault(),
  style: { touchAction: 'none' } as ViewStyle,
};
