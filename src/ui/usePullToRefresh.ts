import type { ViewProps } from 'react-native';

/** Phones have their own: the list's refresh control. */
export function useWebPullToRefresh(_refresh: () => void): {
  pullDistance: number;
  handlers: ViewProps;
} {
  return { pullDistance: 0, handlers: {} };
}
