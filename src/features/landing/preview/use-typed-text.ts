import { useEffect, useState } from 'react';
import { useReducedMotion } from '#/ui/motion';

const PER_LETTER = 70;

/** A text as it is being typed, from the start of each play on. */
export function useTypedText(text: string, period: number, loop: boolean): string {
  const reduced = useReducedMotion();
  const [typed, setTyped] = useState(0);

  useEffect(() => {
    if (reduced) return;
    const start = Date.now();
    let timer: ReturnType<typeof setTimeout>;
    function type() {
      const elapsed = Date.now() - start;
      const time = loop ? elapsed % period : elapsed;
      const letters = Math.min(Math.floor(time / PER_LETTER), text.length);
      setTyped(letters);
      if (letters < text.length) timer = setTimeout(type, PER_LETTER - (time % PER_LETTER));
      else if (loop) timer = setTimeout(type, period - time);
    }
    type();
    return () => clearTimeout(timer);
  }, [text, period, loop, reduced]);

  return reduced ? text : text.slice(0, typed);
}
