import type { View, ViewProps } from 'react-native';

/** Whether lists need a spinner of ours while they refresh. */
export const needsSpinner = false;

/** Phones have their own: the list's refresh control. */
export function useWebPullToRefresh(_refresh: () => void): {
  pullDistance: number;
  handlers: ViewProps & { ref?: React.Ref<View> };
} {
  return { pullDistance: 0, handlers: {} };
}
