import { useEffect, useState } from 'react';

const DOUBLE_TAP_MS = 500;

/**
 * Whether something has been `shown` for long enough to be pressed on purpose: it may come up under the finger
 * that asked for it, and the second of two taps is no answer. Counted from when it is drawn, which on a slow
 * phone is well after the tap. Another value of `shown` begins anew.
 */
export function useReady(shown: unknown = true, wait = DOUBLE_TAP_MS): boolean {
  const [ready, setReady] = useState<unknown>(null);
  useEffect(() => {
    if (!shown) return;
    const timer = setTimeout(() => setReady(shown), wait);
    return () => {
      clearTimeout(timer);
      setReady(null);
    };
  }, [shown, wait]);
  return Boolean(shown) && ready === shown;
}
