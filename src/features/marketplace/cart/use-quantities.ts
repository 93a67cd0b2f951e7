import { useRef, useState } from 'react';
import type { ActiveActor } from '#/core/actor';
import { queryClient } from '#/core/query';
import { settle, useAction } from '#/ui/use-action';
import { type CartLine, cartKey, changeQuantity } from '../cart';

type Quantities = Record<string, number>;

/**
 * How many of each line the buyer wants, where that isn't saved yet. Each press shows and counts at once; only where
 * the presses on a line have led is sent.
 */
export function useQuantities(buyer: ActiveActor) {
  const [wanted, setWanted] = useState<Quantities>({});
  const latest = useRef<Quantities>({});
  const want = (quantities: Quantities) => {
    latest.current = quantities;
    setWanted(quantities);
  };
  const save = useAction(
    async () => {
      try {
        for (;;) {
          const [next] = Object.entries(latest.current);
          if (!next) return;
          const [lineId, quantity] = next;
          await changeQuantity(buyer, lineId, quantity);
          // Another line takes its place under the finger.
          if (quantity < 1) await settle();
          const { [lineId]: now, ...others } = latest.current;
          if (now === quantity) want(others);
        }
      } catch (error) {
        want({});
        // The line may have been ordered or removed on another device.
        void queryClient.invalidateQueries({ queryKey: cartKey(buyer) });
        throw error;
      }
    },
    { toast: true },
  );
  return {
    wanted,
    /** By -Infinity, or down to none, takes the line out of the cart. */
    change({ id, quantity }: CartLine, by: number) {
      want({ ...latest.current, [id]: Math.max(0, (latest.current[id] ?? quantity) + by) });
      void save.run();
    },
  };
}
