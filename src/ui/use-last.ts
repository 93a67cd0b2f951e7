import { useState } from 'react';

/** The last value that was not null: what a sheet or message shows until it has gone. */
export function useLast<T>(value: T | null): T | null {
  const [last, setLast] = useState(value);
  if (value === null || value === last) return last;
  setLast(value);
  return value;
}
