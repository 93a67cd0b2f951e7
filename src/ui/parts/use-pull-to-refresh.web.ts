import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { View, ViewProps } from 'react-native';
import { PULL_TO_REFRESH_THRESHOLD } from './pull-distance';

const LONGEST = 120;

export const needsSpinner = true;

/** Whether everything below the finger is scrolled to its top. */
function isAtTop(touched: EventTarget | null): boolean {
  for (let node = touched as Element | null; node; node = node.parentElement) {
    if (node.scrollTop > 0) return false;
  }
  return true;
}

/** Follows a finger that pulls a list down past its top, and refreshes when it lets go. */
export function useWebPullToRefresh(refresh: () => void): {
  pullDistance: number;
  handlers: ViewProps & { ref?: React.Ref<View> };
} {
  const [pullDistance, setPullDistance] = useState(0);
  const area = useRef<View>(null);
  const release = useEffectEvent(refresh);

  useEffect(() => {
    const node = area.current as unknown as HTMLElement;
    let start: Touch | undefined;
    let distance = 0;
    const pull = (to: number) => {
      distance = to;
      setPullDistance(to);
    };
    const onStart = ({ touches, target }: TouchEvent) => {
      start = touches.length === 1 && isAtTop(target) ? touches[0] : undefined;
    };
    const onMove = (event: TouchEvent) => {
      const touch = event.touches[0];
      if (!start || !touch) return;
      const down = touch.clientY - start.clientY;
      const across = Math.abs(touch.clientX - start.clientX);
      if (distance === 0 && (down <= 0 || across > down)) {
        // A gesture that began in another direction stays ignored.
        start = undefined;
        return;
      }
      // Otherwise the browser starts scrolling, and sends no more move events.
      if (event.cancelable) event.preventDefault();
      pull(Math.max(0, Math.min(down / 2, LONGEST)));
    };
    const onEnd = ({ type }: TouchEvent) => {
      start = undefined;
      if (type === 'touchend' && distance >= PULL_TO_REFRESH_THRESHOLD) release();
      if (distance > 0) pull(0);
    };
    node.addEventListener('touchstart', onStart, { passive: true });
    node.addEventListener('touchmove', onMove, { passive: false });
    node.addEventListener('touchend', onEnd);
    node.addEventListener('touchcancel', onEnd);
    return () => {
      node.removeEventListener('touchstart', onStart);
      node.removeEventListener('touchmove', onMove);
      node.removeEventListener('touchend', onEnd);
      node.removeEventListener('touchcancel', onEnd);
    };
  }, []);

  return { pullDistance, handlers: { ref: area } };
}
