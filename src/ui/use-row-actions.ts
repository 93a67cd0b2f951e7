import { useRef, useState } from 'react';
import { errorText, isUnanswered } from '#/core/errors';
import { refetchShown } from '#/core/query';
import { showToast } from './toast';

/** What is to be said of it; null for a success. */
async function failureOf(work: () => Promise<unknown>): Promise<string | null> {
  try {
    await work();
    return null;
  } catch (failure) {
    // What has been done in spite of it shows on the screen.
    if (isUnanswered(String(failure))) void refetchShown();
    return errorText(failure);
  }
}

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
      const failure = await failureOf(work);
      running.current.delete(key);
      setBusy([...running.current]);
      if (failure !== null) {
        setError(failure);
        showToast(failure, 'danger');
      }
      return failure === null;
    },
  };
}

export type RowActions = ReturnType<typeof useRowActions>;
