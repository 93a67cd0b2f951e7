/** Small helpers for pictures written as SVG text. */

export type Point = [x: number, y: number];

/** The same picture at every run: chance with a fixed start. */
export function chance(seed: number): () => number {
  let state = seed * 2654435761;
  return () => {
    // Math.imul keeps the low 32 bits of the product and the final | 0 wraps the sum, so state
    // stays a signed 32-bit integer however often it is called.
    state = (Math.imul(state ^ (state >>> 15), 2246822519) + 3266489917) | 0;
    // The unsigned shift removes the sign before dividing by 2 to the power 32, so results run
    // from 0 up to but not including 1.
    return ((state ^ (state >>> 13)) >>> 0) / 4294967296;
  };
}

/**
 * Expects a hash and six digits. The short form #fff would leave the last channel NaN, which mix
 * would then write into the colour.
 */
const channels = (hex: string) => [1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16));

/** A colour part of the way towards another. */
export function mix(from: string, to: string, share: number): string {
  // Share 0 gives from and 1 gives to; black to white at 0.5 is 127.5 per channel, rounded to 128,
  // hence #808080. Shares outside that range can break the two-digit channels.
  const goal = channels(to);
  return `#${channels(from)
    .map((value, i) => Math.round(value + (goal[i]! - value) * share))
    .map((value) => value.toString(16).padStart(2, '0'))
    .join('')}`;
}
export const darker = (colour: string, share = 0.25) => mix(colour, '#1a0d12', share);
export const lighter = (colour: string, share = 0.25) => mix(colour, '#fff6ea', share);

/**
 * One counter for all names, never reset, so fragments joined in one document can't share an id
 * and pick up each other's gradient or clip path.
 */
let ids = 0;
export const newId = (name: string) => `${name}${++ids}`;

/** A fill that rounds an upright body: light on its left, shade on its right. */
export function rounded(colour: string): { defs: string; fill: string } {
  // The caller must place defs in the same document as the shape using fill, or the reference
  // finds nothing.
  const id = newId('round');
  const stops: [number, string][] = [
    [0, darker(colour, 0.16)],
    [0.18, lighter(colour, 0.28)],
    [0.42, colour],
    [0.78, darker(colour, 0.14)],
    [1, darker(colour, 0.3)],
  ];
  return {
    defs: `<linearGradient id="${id}">${stops
      .map(([at, stop]) => `<stop offset="${at}" stop-color="${stop}"/>`)
      .join('')}</linearGradient>`,
    fill: `url(#${id})`,
  };
}

export const circle = (x: number, y: number, r: number, fill: string, more = '') =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="${fill}" ${more}/>`;
export const ellipse = (x: number, y: number, rx: number, ry: number, fill: string, more = '') =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="${fill}" ${more}/>`;
export const box = (
  x: number,
  y: number,
  w: number,
  h: number,
  r: number,
  fill: string,
  more = '',
) => `<rect x="${x}" y="${y}" width="${w}" height="${h}" rx="${r}" fill="${fill}" ${more}/>`;
export const shape = (d: string, fill: string, more = '') =>
  `<path d="${d}" fill="${fill}" ${more}/>`;
export const line = (d: string, stroke: string, width: number, more = '') =>
  `<path d="${d}" fill="none" stroke="${stroke}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round" ${more}/>`;
/**
 * Transforms apply from right to left: scale, turn, then move. Scaling and turning therefore pivot
 * on the content's own 0, 0, and x and y are not scaled.
 */
export const at = (x: number, y: number, content: string, scale = 1, turn = 0) =>
  `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${scale})">${content}</g>`;
export const soft = (content: string, blur: number, opacity = 1) =>
  `<g style="filter:blur(${blur}px)" opacity="${opacity}">${content}</g>`;
export const clipped = (d: string, content: string) => {
  const id = newId('clip');
  return `<clipPath id="${id}"><path d="${d}"/></clipPath><g clip-path="url(#${id})">${content}</g>`;
};
export const repeat = (count: number, draw: (i: number) => string) =>
  Array.from({ length: count }, (_, i) => draw(i)).join('');

export interface Picture {
  name: string;
  width: number;
  height: number;
  content: string;
}
