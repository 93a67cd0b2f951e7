import { useState } from 'react';
import { useAction } from '#/ui/use-action';
import { catalogChanged } from '../shop-products';

/** Deletes products or ranges of a Page, and tells which one is being deleted. */
export function useDeletion(pageId: string, remove: (id: string) => Promise<unknown>) {
  const [deletingId, setDeletingId] = useState<string | null>(null);
  const { run } = useAction(
    async (id: string) => {
      setDeletingId(id);
      await remove(id).finally(() => {
        setDeletingId(null);
        // After a failure, too: perhaps only the answer was lost.
        catalogChanged(pageId);
      });
    },
    { toast: true },
  );
  return { deletingId, run };
}
