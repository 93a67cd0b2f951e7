import { useMutation } from '@tanstack/react-query';
import { type RefObject, useEffect, useRef } from 'react';
import { errorText, isUnanswered } from '#/core/errors';
import { refetchShown } from '#/core/query';
import { showToast } from './toast';
import { useMounted } from './use-mounted';

/** As it was when the button was pressed: a mutation starts later. */
interface Job {
  work: () => Promise<unknown>;
  about: unknown;
}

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
  /**
   * What the action is about, as it stands now, such as what a query has read. A failure is forgotten once that
   * has changed: what was asked for may have been done, though its answer was lost, or in another way.
   */
  about?: unknown;
  /**
   * Stays busy for a moment after a success: for buttons in whose place another one comes, such as the opposite,
   * which an impatient finger would press.
   */
  settles?: boolean;
}

/** As long as an impatient finger goes on pressing where a button was. */
const settle = () => new Promise((resolve) => setTimeout(resolve, 700));

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/** Worded at once: the text depends on whether the device is offline at this moment. */
class ActionError extends Error {
  constructor(
    text: string,
    readonly about: unknown,
  ) {
    super(text);
  }
}

/** Does the work unless it is running already, and tells whether it succeeded. */
async function runOnce(running: RefObject<boolean>, work: () => Promise<unknown>) {
  if (running.current) return false;
  running.current = true;
  try {
    await work();
    return true;
  } catch {
    return false;
  } finally {
    running.current = false;
  }
}

/**
 * Something that a person does and that may fail: saving, sending, deleting. What follows a success,
 * such as leaving the screen, belongs at the end of `work`. Throw a `FormError` for what has to be
 * corrected first. Show `error` in the form, or in a toast where there is no place for it.
 */
export function useAction<Input extends unknown[]>(
  work: (...input: Input) => Promise<unknown>,
  { toast = false, describe = errorText, about, settles = false }: ActionOptions = {},
): Action<Input> {
  const running = useRef(false);
  const isMounted = useMounted();
  const { mutateAsync, isPending, error, reset } = useMutation<unknown, ActionError, Job>({
    mutationFn: async (job) => {
      try {
        await job.work();
        if (settles) await settle();
      } catch (failure) {
        // What has been done in spite of it shows on the screen.
        if (isUnanswered(String(failure))) void refetchShown();
        throw new ActionError(describe(failure), job.about);
      }
    },
    onError: ({ message }) => {
      // Whoever left the form meanwhile takes it for done.
      if (toast || !isMounted.current) showToast(message, 'danger');
    },
  });
  const isOutdated = error !== null && !isSame(error.about, about);
  useEffect(() => {
    if (isOutdated) reset();
  }, [isOutdated, reset]);
  return {
    run: (...input) => runOnce(running, () => mutateAsync({ work: () => work(...input), about })),
    busy: isPending,
    error: isOutdated ? null : (error?.message ?? null),
    reset: () => {
      // It would lose the outcome of what still runs, as when a button is pressed twice.
      if (!running.current) reset();
    },
  };
}
