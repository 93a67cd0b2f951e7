import { useState } from 'react';
import { errorText } from '#/core/errors';
import { showToast } from '#/ui/toast';

/**
 * What is changed in the rows of a list, each by its key: a row waits until its own change is stored, and
 * goes on showing what is stored. `error` is the text of the last failure.
 */
export function useSwitches() {
  const [busy, setBusy] = useState<readonly string[]>([]);
  const [error, setError] = useState<string | null>(null);
  return {
    error,
    isBusy: (key: string) => busy.includes(key),
    change: async (key: string, save: () => Promise<unknown>) => {
      setError(null);
      setBusy((keys) => [...keys, key]);
      try {
        await save();
      } catch (failure) {
        const text = errorText(failure);
        setError(text);
        // The line with the error may be far above the row.
        showToast(text, 'danger');
      } finally {
        setBusy((keys) => keys.filter((one) => one !== key));
      }
    },
  };
}

export type Switches = ReturnType<typeof useSwitches>;
