import { useState } from 'react';

type Fields = Readonly<Record<string, string | boolean>>;

/**
 * What staff type over what is stored. A reload changes the other fields and keeps what was typed; where
 * somebody else changed the very same value meanwhile, `moved` says so, for it to be shown.
 */
export function useDraft<T extends Fields>(stored: T) {
  const [edits, setEdits] = useState<{ [K in keyof T]?: { value: T[K]; over: T[K] } }>({});
  const open = Object.entries(edits).filter(([key, edit]) => edit.value !== stored[key]);
  // Saved, or typed back: from now on the field follows what is stored again.
  if (open.length < Object.keys(edits).length) setEdits(Object.fromEntries(open) as typeof edits);
  return {
    values: {
      ...stored,
      ...Object.fromEntries(open.map(([key, { value }]) => [key, value])),
    } as T,
    isChanged: open.length > 0,
    moved: (key: keyof T) => key in edits && edits[key]?.over !== stored[key],
    set: (changes: { [K in keyof T]?: T[K] }) =>
      setEdits((before) => {
        const after = { ...before };
        for (const key of Object.keys(changes) as (keyof T)[]) {
          after[key] = { value: changes[key]!, over: before[key]?.over ?? stored[key]! };
        }
        return after;
      }),
    discard: () => setEdits({}),
  };
}
