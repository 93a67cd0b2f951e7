import { Easing, type EasingFunction } from 'react-native';

/** How one property of an actor runs over a play: its value at each of the moments. */
export interface Track {
  times: number[];
  values: number[];
}

interface Move {
  at: number;
  duration: number;
  to: number;
  easing: EasingFunction;
}

const SAMPLES = 12;
const standard = Easing.inOut(Easing.ease);

/** From `at` on, within `duration`, the value becomes `to`. All times are milliseconds. */
export const move = (at: number, duration: number, to: number, easing = standard): Move => ({
  at,
  duration,
  to,
  easing,
});

// Curves are drawn as short straight lines: that runs the same on a phone's native driver, which
// knows no easing between key moments, and on a browser's compositor.
export function track(start: number, ...moves: Move[]): Track {
  const times = [0];
  const values = [start];
  for (const { at, duration, to, easing } of moves) {
    const from = values.at(-1)!;
    const samples = easing === Easing.linear || duration === 0 ? 1 : SAMPLES;
    if (at > times.at(-1)!) {
      times.push(at);
      values.push(from);
    }
    for (let i = 1; i <= samples; i++) {
      // A jump takes a millisecond, so that no two moments are the same.
      times.push(at + Math.max(1, (duration * i) / samples));
      values.push(i === samples ? to : from + (to - from) * easing(i / samples));
    }
  }
  return { times, values };
}

export function valueAt({ times, values }: Track, time: number): number {
  const next = times.findIndex((moment) => moment >= time);
  if (next === -1) return values.at(-1)!;
  if (next === 0) return values[0]!;
  const share = (time - times[next - 1]!) / (times[next]! - times[next - 1]!);
  return values[next - 1]! + (values[next]! - values[next - 1]!) * share;
}
