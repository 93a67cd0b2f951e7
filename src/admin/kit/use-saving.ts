import { useState } from 'react';
import { errorText } from '#/core/errors';
import { useAction } from '#/ui/use-action';

/** `useAction` for a card that also says when it was saved, until something in it is touched again. */
export function useSaving<Input extends unknown[]>(
  save: (...input: Input) => Promise<unknown>,
  failure?: string,
) {
  const [isSaved, setSaved] = useState(false);
  const { run, busy, error, reset } = useAction(save, {
    describe: (problem) => errorText(problem, failure),
  });
  return {
    busy,
    error,
    isSaved,
    run: async (...input: Input) => {
      setSaved(false);
      const succeeded = await run(...input);
      setSaved(succeeded);
      return succeeded;
    },
    reset: () => {
      setSaved(false);
      reset();
    },
  };
}
