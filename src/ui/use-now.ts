import { useSyncExternalStore } from 'react';
import { onForegroundChange } from '#/platform/foreground';

const MINUTE = 60_000;

/** Calls back as each minute of the clock begins, and when the app comes to the front after a while. */
function onMinute(listener: () => void): () => void {
  let timer: ReturnType<typeof setTimeout>;
  const wait = () => {
    timer = setTimeout(tell, MINUTE - (Date.now() % MINUTE));
  };
  const tell = () => {
    clearTimeout(timer);
    listener();
    wait();
  };
  wait();
  const leave = onForegroundChange((inFront) => inFront && tell());
  return () => {
    clearTimeout(timer);
    leave();
  };
}

/**
 * What `read` makes of the present moment, kept true while the screen stays open. Anything else that depends on the
 * clock would be kept by the compiler for as long as its other values last. Gives a plain value, such as a text.
 */
export function useNow<Value extends string | number | boolean>(
  read: (now: number) => Value,
): Value {
  const readNow = () => read(Date.now());
  return useSyncExternalStore(onMinute, readNow, readNow);
}
