import { useRef, useState } from 'react';
import type { ActiveActor } from '#/core/actor';
import { queryClient } from '#/core/query';
import { useAction } from '#/ui/use-action';
import { type CartLine, cartKey, changeQuantity } from '../cart';

/** By line: how many there were when it was pressed, and by how many the presses change that. */
type Changes = Record<string, { seen: number; by: number }>;

/**
 * What the buyer changes of each line, where that isn't saved yet. Each press shows and counts at once; only where
 * the presses on a line have led is sent.
 */
export function useQuantities(buyer: ActiveActor) {
  const [changes, setChanges] = useState<Changes>({});
  const latest = useRef<Changes>({});
  const keep = (kept: Changes) => {
    latest.current = kept;
    setChanges(kept);
  };
  const save = useAction(
    async () => {
      try {
        for (;;) {
          const [next] = Object.entries(latest.current);
          if (!next) return;
          const [lineId, { seen, by }] = next;
          const saved = await changeQuantity(buyer, lineId, seen, by);
          const { [lineId]: now, ...others } = latest.current;
          const isDone = saved === 0 || now?.by === by;
          keep(isDone ? others : { ...others, [lineId]: { seen: saved, by: now!.by - by } });
        }
      } catch (error) {
        keep({});
        // The line may have been ordered or removed on another device.
        void queryClient.invalidateQueries({ queryKey: cartKey(buyer) });
        throw error;
      }
    },
    { toast: true },
  );
  const wanted = ({ seen, by }: Changes[string]) => Math.max(0, seen + by);
  return {
    isRemoving: Object.values(changes).some((change) => wanted(change) === 0),
    isChanging: ({ id }: CartLine) => id in changes,
    quantityOf: ({ id, quantity }: CartLine) => (changes[id] ? wanted(changes[id]) : quantity),
    /** By -Infinity, or down to none, takes the line out of the cart. */
    change({ id, quantity }: CartLine, by: number) {
      const { seen, by: before } = latest.current[id] ?? { seen: quantity, by: 0 };
      keep({ ...latest.current, [id]: { seen, by: before + by } });
      void save.run();
    },
  };
}
