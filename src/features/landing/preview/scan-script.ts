/*
 * Holds the timetable of the scan scene as tracks, with times in milliseconds from the start of
 * the play. The moves of a track must be listed in order and must not overlap, because each one
 * starts from the value the one before it left.
 */
import { Easing } from 'react-native';
import { move, type Track, track } from './track';

/**
 * The verdict's fade out ends exactly here, at 8200 + 400. The web stage drops later moments, so
 * lengthen this along with the script.
 */
export const SCAN_PERIOD = 8600;
/**
 * The line is 3 high, so it stops at 209, just inside the frame of 210.
 */
const SWEEP_DISTANCE = 206;

// A spring of friction 4 and tension 140, as a curve over `SPRING_DURATION`.
const SPRING_DURATION = 900;
/**
 * Starts at 0, overshoots to about 1.39 after 150 ms and swings in towards 1; `track` sets the
 * last sample to the exact target.
 */
function spring(share: number) {
  const seconds = (share * SPRING_DURATION) / 1000;
  const decay = 6.5;
  const speed = Math.sqrt(592 - decay ** 2);
  const swing = Math.cos(speed * seconds) + (decay / speed) * Math.sin(speed * seconds);
  return 1 - Math.exp(-decay * seconds) * swing;
}

/**
 * Turns count from 0. In the sweep, a run of 898 in a turn of 900 leaves room for the 1 ms jump
 * back: 2548, 2549, then the next start at 2550.
 */
const repeat = <T>(times: number, make: (turn: number) => T[]): T[] =>
  Array.from({ length: times }, (_, turn) => make(turn)).flat();

/** Every property that moves while a product is framed, photographed, scanned and judged. */
export const scan = {
  caption: track(0, move(0, 250, 1), move(4650, 250, 0)),
  capture: track(1, move(1650, 300, 0)),
  brackets: track(
    1,
    ...repeat(2, (turn) => [move(turn * 700, 350, 1.06), move(turn * 700 + 350, 350, 1)]),
  ),
  shutter: track(1, move(1500, 110, 0.82), move(1610, 110, 1)),
  captureFlash: track(0, move(1580, 70, 1), move(1650, 260, 0)),
  scanning: track(0, move(1800, 300, 1), move(4650, 300, 0)),
  sweep: track(
    0,
    ...repeat(3, (turn) => [
      move(1650 + turn * 900, 898, SWEEP_DISTANCE, Easing.linear),
      move(2548 + turn * 900, 0, 0),
    ]),
  ),
  progress: track(0, move(1650, 2900, 1, Easing.inOut(Easing.quad))),
  verdict: track(0, move(4800, 300, 1), move(8200, 400, 0)),
  icon: track(0, move(4800, SPRING_DURATION, 1, spring)),
  ringScale: track(
    0.8,
    ...repeat(3, (turn) => [
      move(4800 + turn * 700, 698, 1.8, Easing.out(Easing.quad)),
      move(5498 + turn * 700, 0, 0.8),
    ]),
  ),
  ringOpacity: track(
    0.5,
    ...repeat(3, (turn) => [
      move(4800 + turn * 700, 698, 0, Easing.out(Easing.quad)),
      move(5498 + turn * 700, 0, 0.5),
    ]),
  ),
  verdictFlash: track(
    0,
    ...repeat(2, (turn) => [move(4800 + turn * 450, 150, 0.16), move(4950 + turn * 450, 300, 0)]),
  ),
  title: track(0, move(5000, 300, 1)),
  titleRise: track(8, move(5000, 300, 0)),
  line: track(0, move(5200, 300, 1)),
} satisfies Record<string, Track>;

/** The icon rocks through these angles as it lands, each reached in its own time. */
export function wobble(...steps: [degrees: number, duration: number][]): Track {
  // The moment at which the verdict and the icon's spring begin.
  let at = 4800;
  return track(
    0,
    ...steps.map(([degrees, duration]) => {
      at += duration;
      return move(at - duration, duration, degrees);
    }),
  );
}
