import { useMutation } from '@tanstack/react-query';
import { useRef } from 'react';
import { errorText } from '#/core/errors';
import { showToast } from './toast';

export interface Action<Input extends unknown[]> {
  /** Starts the action, unless it is running already. Resolves to whether it succeeded. */
  run: (...input: Input) => Promise<boolean>;
  busy: boolean;
  /** The text of the last failure; null once the action is started again. */
  error: string | null;
  /** Forgets the error, as when the form is opened anew. */
  reset: () => void;
}

interface ActionOptions {
  /** Shows a failure in a toast. */
  toast?: boolean;
  /** The text of a failure, where the general one would say too little. */
  describe?: (error: unknown) => string;
}

/**
 * Something that a person does and that may fail: saving, sending, deleting. What follows a success,
 * such as leaving the screen, belongs at the end of `work`. Throw a `FormError` for what has to be
 * corrected first. Show `error` in the form, or in a toast where there is no place for it.
 */
export function useAction<Input extends unknown[]>(
  work: (...input: Input) => Promise<unknown>,
  { toast = false, describe = errorText }: ActionOptions = {},
): Action<Input> {
  const running = useRef(false);
  const { mutateAsync, isPending, error, reset } = useMutation({
    mutationFn: async (job: () => Promise<unknown>) => {
      try {
        await job();
      } catch (failure) {
        // Worded at once: the text depends on whether the device is offline at this moment.
        throw new Error(describe(failure));
      }
    },
    onError: ({ message }) => {
      if (toast) showToast(message, 'danger');
    },
  });
  return {
    run: async (...input) => {
      if (running.current) return false;
      running.current = true;
      try {
        // Uses `work` of the render in which it was pressed: a mutation starts later.
        await mutateAsync(() => work(...input));
        return true;
      } catch {
        return false;
      } finally {
        running.current = false;
      }
    },
    busy: isPending,
    error: error?.message ?? null,
    reset: () => {
      // It would lose the outcome of what still runs, as when a button is pressed twice.
      if (!running.current) reset();
    },
  };
}
