import { useEffect, useRef } from 'react';
import { onPersonLeaves } from '#/core/sign-out';

/** A field for longer texts: how it began, and what stands in it now. */
interface Field {
  start: string;
  now: string;
}

const fields = new Set<Field>();

/** Remembers what is typed in a field for as long as it is there. */
export function useTypedText(value = ''): void {
  const field = useRef<Field>({ start: value, now: value });
  useEffect(() => {
    const own = field.current;
    fields.add(own);
    return () => {
      fields.delete(own);
    };
  }, []);
  useEffect(() => {
    field.current.now = value;
  }, [value]);
}

/** Who signs in next must not read what was being written. */
let people = 0;
onPersonLeaves(() => people++);

/** As long as the next screen may take to come. */
const WAITS = 20;
const WAIT_MS = 150;

/** Makes a change that may take screens away, and tells what was being written in them. */
export async function textsLostBy(change: () => void): Promise<string[]> {
  const typed = [...fields].filter(({ start, now }) => now.trim() && now !== start);
  const writer = people;
  change();
  for (let i = 0; i < WAITS && typed.some((field) => fields.has(field)); i++) {
    await new Promise((resolve) => setTimeout(resolve, WAIT_MS));
  }
  return people === writer ? typed.filter((field) => !fields.has(field)).map(({ now }) => now) : [];
}
