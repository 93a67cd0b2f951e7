import { useState } from 'react';
import { type Fields, useDraft } from './use-draft';
import { useSaving } from './use-saving';

/** Texts as they are stored: without blanks around them, and numbers without leading zeros. */
const asStored = <T extends Fields>(values: T): T =>
  Object.fromEntries(
    Object.entries(values).map(([key, value]) => [
      key,
      typeof value === 'string' ? value.trim().replace(/^0+(?=\d+$)/, '') : value,
    ]),
  ) as T;

/**
 * A card or row of stored values: what staff type over them, and how it went to save that. `save` takes the
 * values as `tidy` writes them.
 */
export function useEditor<T extends Fields>(
  stored: T,
  save: (values: T) => Promise<unknown>,
  failure?: string,
  tidy: (values: T) => T = asStored,
) {
  const { set, send, discard, isUnsent, ...draft } = useDraft(stored);
  const [wasNew, setWasNew] = useState(false);
  const { run, reset, ...state } = useSaving(async () => {
    const values = tidy(draft.values);
    setWasNew(Object.keys(values).some((key) => values[key] !== stored[key]));
    send(values);
    await save(values);
  }, failure);
  // Only the answer was lost: what was sent is stored by now, and was not before.
  const hasArrived = state.error !== null && wasNew && !draft.isChanged;
  return {
    ...draft,
    ...state,
    error: hasArrived ? null : state.error,
    isSaved: (state.isSaved || hasArrived) && !isUnsent,
    save: () => void run(),
    change: (changes: { [K in keyof T]?: T[K] }) => {
      reset();
      set(changes);
    },
    discard: () => {
      reset();
      discard();
    },
  };
}
