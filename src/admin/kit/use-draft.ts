import { useState } from 'react';

export type Fields = Readonly<Record<string, string | number | boolean | null>>;

/** What is typed of a field, what stood there before, and what of it was sent. */
interface Edit<Value> {
  value: Value;
  over: Value;
  sent?: Value;
}

/**
 * What staff type over what is stored. A reload changes the other fields and keeps what was typed; where
 * somebody else changed the very same value meanwhile, `moved` says so, for it to be shown.
 */
export function useDraft<T extends Fields>(stored: T) {
  type Edits = { [K in keyof T]?: Edit<T[K]> };
  const [edits, setEdits] = useState<Edits>({});
  const open = Object.entries(edits).filter(([key, edit]) => edit.value !== stored[key]);
  // Saved, or typed back: from now on the field follows what is stored again.
  if (open.length < Object.keys(edits).length) setEdits(Object.fromEntries(open) as Edits);
  return {
    values: {
      ...stored,
      ...Object.fromEntries(open.map(([key, { value }]) => [key, value])),
    } as T,
    isChanged: open.length > 0,
    /** Whether something was typed since the last time that it was sent. */
    isUnsent: open.some(([, { value, sent }]) => value !== sent),
    moved: (key: keyof T) => {
      const edit = edits[key];
      return !!edit && edit.over !== stored[key] && edit.sent !== stored[key];
    },
    set: (changes: { [K in keyof T]?: T[K] }) =>
      setEdits((before) => {
        const after = { ...before };
        for (const key of Object.keys(changes) as (keyof T)[]) {
          after[key] = { over: stored[key], ...before[key], value: changes[key]! };
        }
        return after;
      }),
    /** Notes what is being saved, in the words in which it comes back: it is nobody else's change then. */
    send: (values: T) =>
      setEdits(
        (before) =>
          Object.fromEntries(
            Object.entries(before).map(([key, edit]) => [
              key,
              { ...edit, value: values[key], sent: values[key] },
            ]),
          ) as Edits,
      ),
    discard: () => setEdits({}),
  };
}
