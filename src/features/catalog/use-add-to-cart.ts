import { useEffect, useState } from 'react';
import { useAction } from '#/ui/use-action';

const TOLD_FOR_MS = 2000;

/** Runs an addition to the cart, and tells for two seconds that it was made, or why it failed. */
export function useAddToCart(add: () => Promise<unknown>) {
  const [isAdded, setAdded] = useState(false);
  useEffect(() => {
    if (!isAdded) return;
    const timer = setTimeout(() => setAdded(false), TOLD_FOR_MS);
    return () => clearTimeout(timer);
  }, [isAdded]);
  const { run, busy } = useAction(
    async () => {
      setAdded(false);
      await add();
      setAdded(true);
    },
    { toast: true },
  );
  return { run, isAdding: busy, isAdded: isAdded && !busy };
}

export type CartAddition = ReturnType<typeof useAddToCart>;
