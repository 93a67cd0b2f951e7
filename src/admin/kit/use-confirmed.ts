import { useEffect, useRef, useState } from 'react';
import { errorText } from '#/core/errors';
import { showToast } from '#/ui/toast';
import { useAction } from '#/ui/use-action';

/**
 * Something that is checked, asked about in a `ConfirmSheet`, and then done. `error` stands beside the form,
 * which keeps what was typed. `check` throws a `FormError` for what has to be corrected first.
 */
export function useConfirmed(work: () => Promise<unknown>, check?: () => void) {
  const [isAsking, setAsking] = useState(false);
  const isGone = useRef(false);
  useEffect(() => {
    isGone.current = false;
    return () => {
      isGone.current = true;
    };
  }, []);
  const doing = useAction(async () => {
    try {
      await work();
    } catch (failure) {
      // A colleague was faster, and the form made room for what they did.
      if (isGone.current) showToast(errorText(failure), 'danger');
      throw failure;
    }
  });
  const checking = useAction(async () => {
    check?.();
    setAsking(true);
  });
  return {
    ask: () => {
      doing.reset();
      void checking.run();
    },
    error: checking.error ?? doing.error,
    question: {
      visible: isAsking,
      loading: doing.busy,
      onCancel: () => {
        if (!doing.busy) setAsking(false);
      },
      onConfirm: async () => {
        await doing.run();
        setAsking(false);
      },
    },
  };
}
