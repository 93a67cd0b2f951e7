import { useEffect, useState } from 'react';

const DOUBLE_TAP_MS = 500;

/**
 * Whether something has been `shown` for long enough to be pressed on purpose: it may come up under the finger
 * that asked for it, and the second of two taps is no answer. Counted from when it is drawn, which on a slow
 * phone is well after the tap.
 */
export function useReady(shown: unknown = true): boolean {
  const [isReady, setReady] = useState(false);
  useEffect(() => {
    if (!shown) return;
    const timer = setTimeout(() => setReady(true), DOUBLE_TAP_MS);
    return () => {
      clearTimeout(timer);
      setReady(false);
    };
  }, [shown]);
  return isReady;
}
