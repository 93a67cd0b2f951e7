import { useEffect, useState } from 'react';

const TOLD_FOR_MS = 2000;

/**
 * Runs an addition to the cart, and tells for two seconds that it was made. One that fails leaves the
 * button as it was.
 */
export function useAddToCart(add: () => Promise<unknown>) {
  const [state, setState] = useState<'idle' | 'adding' | 'added'>('idle');
  useEffect(() => {
    if (state !== 'added') return;
    const timer = setTimeout(() => setState('idle'), TOLD_FOR_MS);
    return () => clearTimeout(timer);
  }, [state]);
  return {
    state,
    run: async () => {
      if (state === 'adding') return;
      setState('adding');
      await add().then(
        () => setState('added'),
        () => setState('idle'),
      );
    },
  };
}

export type CartAddition = ReturnType<typeof useAddToCart>;
