/** Free space above and below a curve, for its dots. */
const MARGIN = 6;

/** Where the points of a line chart lie: the first at the left edge, the last at the right. */
export function curveOf(points: number[], width: number, height: number): [number, number][] {
  const lowest = Math.min(...points);
  const range = Math.max(...points) - lowest || 1;
  const usable = height - 2 * MARGIN;
  return points.map((value, i) => [
    (i * width) / (points.length - 1),
    MARGIN + usable - ((value - lowest) / range) * usable,
  ]);
}

/** A whole circle from the top clockwise, so that a dash pattern begins there. */
export const circlePath = (size: number, radius: number) => {
  const [x, top, bottom] = [size / 2, size / 2 - radius, size / 2 + radius];
  return `M${x} ${top}A${radius} ${radius} 0 0 1 ${x} ${bottom}A${radius} ${radius} 0 0 1 ${x} ${top}`;
};

export interface Segment {
  value: number;
  color: string;
}

/** The arcs of a ring that its segments fill one after the other, as shares of the circle. */
export function arcsOf(segments: Segment[]): { color: string; start: number; share: number }[] {
  const shown = segments.filter(({ value }) => value > 0);
  const total = shown.reduce((sum, { value }) => sum + value, 0);
  let start = 0;
  return shown.map(({ value, color }) => {
    const arc = { color, start, share: value / total };
    start += arc.share;
    return arc;
  });
}

/** How high each segment of a bar stands; what exceeds the height is cut off. */
export function stackOf(segments: Segment[], maxValue: number, height: number) {
  const scale = maxValue > 0 ? height / maxValue : 0;
  const sum = segments.reduce((all, { value }) => all + value, 0);
  return {
    fill: Math.min(sum * scale, height),
    heights: segments.map(({ value }) => value * scale),
  };
}
