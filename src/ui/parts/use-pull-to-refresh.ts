import type { View, ViewProps } from 'react-native';

/** Whether the app draws the spinner of a refreshing list itself. */
export const needsSpinner = false;

/** Phones have their own: the list's refresh control. */
export function useWebPullToRefresh(_refresh: () => void): {
  pullDistance: number;
  handlers: ViewProps & { ref?: React.Ref<View> };
} {
  return { pullDistance: 0, handlers: {} };
}
