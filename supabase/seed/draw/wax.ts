/*
 * Tiles a rectangle with one repeated motif: wax picks a drawing function, runs it once for the
 * cloth's colours, and stamps the result in staggered rows over the ground.
 */
import { box, circle, ellipse, line, repeat, shape } from './svg.ts';

/** Printed cloth in the manner of West and Central African markets: three colours, a motif each. */
export type Cloth = [ground: string, motif: string, accent: string];

const MOTIFS: Record<string, (c: Cloth) => string> = {
  suns: ([, motif, accent]) =>
    repeat(12, (i) => `<g transform="rotate(${i * 30})">${ellipse(0, -30, 5, 13, motif)}</g>`) +
    circle(0, 0, 14, accent) +
    circle(0, 0, 6, motif),
  leaves: ([, motif, accent]) =>
    repeat(
      4,
      (i) =>
        `<g transform="rotate(${i * 90 + 45})">${shape('M0 -4 C16 -18 16 -34 0 -46 C-16 -34 -16 -18 0 -4Z', motif)}${line('M0 -8V-38', accent, 2.5)}</g>`,
    ) + circle(0, 0, 6, accent),
  // Radii shrink from 44 to 11, largest first, so each disc leaves a ring of the previous one
  // visible.
  shells: ([, motif, accent]) =>
    repeat(4, (i) => circle(0, 12, 44 - i * 11, i % 2 ? accent : motif)) + circle(0, 12, 5, motif),
  steps: ([, motif, accent]) =>
    shape('M0 -42L42 0L0 42L-42 0Z', motif) +
    shape('M0 -24L24 0L0 24L-24 0Z', accent) +
    box(-6, -6, 12, 12, 0, motif),
};
export type Motif = keyof typeof MOTIFS;

export function wax(motif: Motif, cloth: Cloth, width: number, height: number, size = 90): string {
  // Two spare columns cover the half-tile shifts: width 900 at size 90 gives 12. Motifs overhang
  // the rectangle, and nothing here clips them.
  const columns = Math.ceil(width / size) + 2;
  const rows = Math.ceil(height / (size * 0.87)) + 2;
  const drawn = MOTIFS[motif]!(cloth);
  return (
    box(0, 0, width, height, 0, cloth[0]) +
    repeat(columns * rows, (i) => {
      const row = Math.floor(i / columns);
      // Odd rows move half a tile right: at size 90, even rows start at -45 and odd rows at 0.
      const x = ((i % columns) - 0.5 + (row % 2) / 2) * size;
      return `<g transform="translate(${x} ${row * size * 0.87}) scale(${size / 96})">${drawn}</g>`;
    })
  );
}
