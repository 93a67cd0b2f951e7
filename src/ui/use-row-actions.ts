import { useRef, useState } from 'react';
import { errorText, isUnanswered } from '#/core/errors';
import { refetchShown } from '#/core/query';
import { showToast } from './toast';

/**
 * `useAction` for the rows of a list, each by its key: a row waits for its own action alone, and further ones may
 * be pressed meanwhile. A failure shows in a toast, since the list may have been scrolled far away.
 */
export function useRowActions() {
  const running = useRef(new Set<string>());
  const [busy, setBusy] = useState<readonly string[]>([]);
  const [error, setError] = useState<string | null>(null);
  return {
    /** The text of the last failure. */
    error,
    isBusy: (key: string) => busy.includes(key),
    /** Starts a row's action, unless it is running already. Resolves to whether it succeeded. */
    run: async (key: string, work: () => Promise<unknown>): Promise<boolean> => {
      if (running.current.has(key)) return false;
      running.current.add(key);
      setError(null);
      setBusy([...running.current]);
      try {
        await work();
        return true;
      } catch (failure) {
        // What has been done in spite of it shows on the screen.
        if (isUnanswered(String(failure))) void refetchShown();
        const text = errorText(failure);
        setError(text);
        showToast(text, 'danger');
        return false;
      } finally {
        running.current.delete(key);
        setBusy([...running.current]);
      }
    },
  };
}

export type RowActions = ReturnType<typeof useRowActions>;
