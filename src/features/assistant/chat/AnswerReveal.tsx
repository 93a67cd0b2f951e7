/*
 * Reveals an answer in steps of a few tokens on a timer, until all of it is shown or a tap skips
 * ahead. Both ways end in the same effect, which reports that the reveal is done. With reduced
 * motion the whole answer is there at once.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { Pressable } from '#/platform/pressable';
import { Appear } from '#/ui/Appear';
import { useReducedMotion } from '#/ui/motion';
import { AssistantMarkdown } from '../markdown/AssistantMarkdown';
import { balancedPartial, REVEAL_TICK_MS, revealPlan } from './reveal';

/** Shows a new answer as if it were being written; a tap shows all of it. */
export function AnswerReveal({ content, onDone }: { content: string; onDone: () => void }) {
  const isStill = useReducedMotion();
  const { tokens, perTick } = revealPlan(content);
  const [shown, setShown] = useState(0);
  // The count may overshoot: 10 tokens at 4 per tick go 4, 8, 12, so equality would miss the end.
  const isWhole = isStill || shown >= tokens.length;

  // Keeps a new onDone function on each render of the parent from restarting the timer.
  const done = useEffectEvent(onDone);
  useEffect(() => {
    if (isWhole) return done();
    const timer = setInterval(() => setShown((count) => count + perTick), REVEAL_TICK_MS);
    return () => clearInterval(timer);
  }, [isWhole, perTick]);

  return (
    <Appear>
      <Pressable accessible={false} tabIndex={-1} onPress={() => setShown(tokens.length)}>
        <AssistantMarkdown
          content={isWhole ? content : balancedPartial(tokens.slice(0, shown).join(''))}
        />
      </Pressable>
    </Appear>
  );
}
