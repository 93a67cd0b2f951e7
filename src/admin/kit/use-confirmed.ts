import { useState } from 'react';
import { useAction } from '#/ui/use-action';

/**
 * Something that is checked, asked about in a `ConfirmSheet`, and then done. `error` stands beside the form,
 * which keeps what was typed. `check` throws a `FormError` for what has to be corrected first.
 */
export function useConfirmed(work: () => Promise<unknown>, check?: () => void) {
  const [isAsking, setAsking] = useState(false);
  const doing = useAction(work);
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
