import { useRef, useState } from 'react';
import type { GestureResponderEvent, ViewProps } from 'react-native';
import { PULL_TO_REFRESH_THRESHOLD } from './pull-distance';

const LONGEST = 120;

/** Whether nothing that holds the finger could still scroll up. */
function isAtTop(touched: unknown): boolean {
  for (let node = touched as Element | null; node; node = node.parentElement) {
    if (node.scrollTop > 0) return false;
  }
  return true;
}

/** Follows a finger that pulls a list down past its top, and refreshes when it lets go. */
export function useWebPullToRefresh(refresh: () => void): {
  pullDistance: number;
  handlers: ViewProps;
} {
  const [pullDistance, setPullDistance] = useState(0);
  const start = useRef<{ x: number; y: number } | null>(null);

  const begin = ({ target, nativeEvent }: GestureResponderEvent) => {
    const { touches, pageX: x, pageY: y } = nativeEvent;
    start.current = touches.length === 1 && isAtTop(target) ? { x, y } : null;
  };
  const follow = ({ target, nativeEvent }: GestureResponderEvent) => {
    if (!start.current) return;
    const down = nativeEvent.pageY - start.current.y;
    const across = Math.abs(nativeEvent.pageX - start.current.x);
    // A swipe to the side, or a list that has begun to scroll, is no pull.
    if (pullDistance === 0 && (across > down || !isAtTop(target))) {
      if (across > 10 || down < 0) start.current = null;
      return;
    }
    setPullDistance(Math.max(0, Math.min(down / 2, LONGEST)));
  };
  const end = () => {
    start.current = null;
    setPullDistance(0);
    if (pullDistance >= PULL_TO_REFRESH_THRESHOLD) refresh();
  };
  const cancel = () => {
    start.current = null;
    setPullDistance(0);
  };
  return {
    pullDistance,
    handlers: {
      onTouchStart: begin,
      onTouchMove: follow,
      onTouchEnd: end,
      onTouchCancel: cancel,
    },
  };
}
