import { radius, spacing } from '#/ui/tokens';

export interface Rect {
  x: number;
  y: number;
  width: number;
  height: number;
}
interface Size {
  width: number;
  height: number;
}

const ARROW = 14;
/** The distance of the bubble from the light, in which the tip of its arrow stands. */
const GAP = spacing.sm + ARROW / 2;

export const bubbleWidth = (screen: Size) => Math.min(340, screen.width - 2 * spacing.md);

const between = (low: number, value: number, high: number) => Math.min(Math.max(value, low), high);

/** Where the light around a control falls, and where the bubble about it and its arrow stand. */
export function layOutTour(target: Rect, screen: Size, bubbleHeight: number) {
  const cx = target.x + target.width / 2;
  const cy = target.y + target.height / 2;
  const lightRadius = Math.max(target.width, target.height) / 2 + spacing.sm;
  const width = bubbleWidth(screen);
  const isAbove = cy > screen.height / 2;
  const left = between(spacing.md, cx - width / 2, screen.width - spacing.md - width);
  const top = isAbove ? cy - lightRadius - GAP - bubbleHeight : cy + lightRadius + GAP;
  return {
    light: { cx, cy, radius: lightRadius },
    bubble: { left, top: Math.max(top, spacing.md), width },
    arrow: {
      left: between(radius.lg, cx - left - ARROW / 2, width - radius.lg - ARROW),
      [isAbove ? 'bottom' : 'top']: -ARROW / 2,
      width: ARROW,
      height: ARROW,
    },
  };
}
