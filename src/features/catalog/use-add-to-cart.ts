import { useEffect, useState } from 'react';
import { errorText } from '#/core/errors';
import { showToast } from '#/ui/toast';

const TOLD_FOR_MS = 2000;

/** Runs an addition to the cart, and tells for two seconds that it was made, or why it failed. */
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
        (error) => {
          setState('idle');
          showToast(errorText(error), 'danger');
        },
      );
    },
  };
}

export type CartAddition = ReturnType<typeof useAddToCart>;
