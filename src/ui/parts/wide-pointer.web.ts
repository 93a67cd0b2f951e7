import { useSyncExternalStore } from 'react';
import { wideScreenBreakpoint } from '../tokens';

/** Whether a mouse moves over a window at least as wide as `breakpoint`. */
export function useIsWideWebPointer(breakpoint: number = wideScreenBreakpoint): boolean {
  const query = `(min-width: ${breakpoint}px) and (pointer: fine)`;
  const subscribe = (listener: () => void) => {
    const matches = window.matchMedia(query);
    matches.addEventListener('change', listener);
    return () => matches.removeEventListener('change', listener);
  };
  return useSyncExternalStore(subscribe, () => window.matchMedia(query).matches);
}
