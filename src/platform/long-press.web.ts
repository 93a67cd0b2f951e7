import type { KeyboardEvent, MouseEvent } from 'react';
import type { PressableProps } from 'react-native';

/**
 * What else counts as a long press: the right mouse button and the keyboard's menu key, and Enter where
 * a short press does nothing.
 */
export function alsoLongPress({ onLongPress, onPress }: PressableProps): object {
  if (!onLongPress) return {};
  const open = (event: KeyboardEvent | MouseEvent) => {
    event.preventDefault();
    onLongPress(event as never);
  };
  return {
    // A finger's long press sends this event, too, already prevented.
    onContextMenu: (event: MouseEvent) => event.defaultPrevented || open(event),
    onKeyDown: (event: KeyboardEvent) =>
      event.key === 'Enter' && !onPress && event.target === event.currentTarget && open(event),
  };
}
