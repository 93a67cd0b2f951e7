/*
 * Plays the same tracks as the native stage, but through the Web Animations API. `Stage` passes
 * down only settings and a common start time; each `Actor` turns its tracks into key frames and
 * starts its own animations on its element. What keeps the actors in step is that shared start,
 * not a shared clock.
 */
import { createContext, useContext, useLayoutEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { useReducedMotion } from '#/ui/motion';
import type { ActorProps, StageProps } from './stage-props';
import { type Track, valueAt } from './track';

interface Play extends Omit<StageProps, 'children' | 'still'> {
  start: CSSNumberish | null;
  /** Set when nothing is to move. */
  still: number | null;
}

const PlayContext = createContext<Play>({ period: 1, loop: false, start: null, still: 0 });

/** Plays a scripted scene on the browser's compositor, which no busy script can hold up. */
export function Stage({ period, loop, still, children }: StageProps) {
  const reduced = useReducedMotion();
  // Taken once per mounted stage, so animations rebuilt after a change of props rejoin the play
  // where it stands.
  const [start] = useState(() => document.timeline?.currentTime ?? null);
  return (
    <PlayContext value={{ period, loop, start, still: reduced ? still : null }}>
      {children}
    </PlayContext>
  );
}

/** The key frames of one style, made of the moments of all the tracks in it. */
function frames(
  period: number,
  tracks: (Track | undefined)[],
  styleAt: (time: number) => Keyframe,
): Keyframe[] {
  // Merging the moments gives each track in a transform a key frame at its own turning points.
  // Offsets must lie between 0 and 1 in rising order, hence the filter and the sort: 4300 of 8600
  // becomes 0.5.
  const moments = new Set([0, period, ...tracks.flatMap((track) => track?.times ?? [])]);
  return [...moments]
    .filter((time) => time <= period)
    .sort((a, b) => a - b)
    .map((time) => ({ offset: time / period, ...styleAt(time) }));
}

export function Actor({
  opacity,
  scale,
  scaleX,
  translateX,
  translateY,
  rotate,
  style,
  children,
}: ActorProps) {
  const { period, loop, start, still } = useContext(PlayContext);
  const ref = useRef<View>(null);

  // A layout effect sets the first frame before the browser paints. Tracks are compared by
  // identity, so build them outside render or the animations are remade each time.
  useLayoutEffect(() => {
    const element = ref.current as unknown as HTMLElement;
    const at = (track: Track | undefined, time: number, rest: number) =>
      track ? valueAt(track, time) : rest;
    const transforms = [translateX, translateY, rotate, scale, scaleX];
    const plays = [
      opacity && frames(period, [opacity], (time) => ({ opacity: valueAt(opacity, time) })),
      transforms.some(Boolean) &&
        frames(period, transforms, (time) => {
          // `scale` acts on both axes and `scaleX` on the width alone: a lone `scaleX` of 0.5
          // gives scale(0.5, 1).
          const across = at(scale, time, 1);
          return {
            transform: `translate(${at(translateX, time, 0)}px, ${at(translateY, time, 0)}px) rotate(${at(rotate, time, 0)}deg) scale(${across * at(scaleX, time, 1)}, ${across})`,
          };
        }),
    ];
    const animations = plays.flatMap((keyframes) => {
      if (!keyframes) return [];
      const timing = { duration: period, iterations: loop ? Infinity : 1, fill: 'both' } as const;
      const animation = element.animate(keyframes, timing);
      if (still === null) {
        animation.startTime = start;
      } else {
        // With reduced motion the animation still exists, frozen at the chosen moment, so the
        // actor takes its styles from it.
        animation.pause();
        animation.currentTime = still;
      }
      return [animation];
    });
    // With `fill: 'both'` a finished animation goes on styling its element until it is cancelled.
    return () => {
      for (const animation of animations) animation.cancel();
    };
  }, [period, loop, start, still, opacity, scale, scaleX, translateX, translateY, rotate]);

  return (
    <View ref={ref} style={style}>
      {children}
    </View>
  );
}
