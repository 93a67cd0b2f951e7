import { type RefObject, useEffect, useRef } from 'react';

/** Whether what asks is still there, for answers that may come after the person has left it. */
export function useMounted(): RefObject<boolean> {
  const isMounted = useRef(false);
  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
    };
  }, []);
  return isMounted;
}
