import { useRowActions } from '#/ui/use-row-actions';
import { catalogChanged } from '../shop-products';

/** Deletes products or ranges of a Page. A row is busy until it has gone from the list. */
export function useDeletion(pageId: string, remove: (id: string) => Promise<unknown>) {
  const { isBusy, run } = useRowActions();
  return {
    isDeleting: isBusy,
    // Read again after a failure, too: perhaps only the answer was lost.
    run: (id: string) => run(id, () => remove(id).finally(() => catalogChanged(pageId))),
  };
}
