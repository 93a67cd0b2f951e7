const linear = (channel: number) =>
  channel <= 0.03928 ? channel / 12.92 : ((channel + 0.055) / 1.055) ** 2.4;

/** How bright a colour ("#RRGGBB") is, from 0 to 1. */
function luminanceOf(hex: string): number {
  const [red, green, blue] = [1, 3, 5].map((at) =>
    linear(Number.parseInt(hex.slice(at, at + 2), 16) / 255),
  );
  return 0.2126 * red! + 0.7152 * green! + 0.0722 * blue!;
}

/** Whether a colour that people chose can be told from what it stands on. */
export function isVisibleOn(hex: string, background: string): boolean {
  const [dark, light] = [luminanceOf(hex), luminanceOf(background)].sort((a, b) => a - b);
  return (light! + 0.05) / (dark! + 0.05) >= 3;
}

/** Which of two text colours reads better on a colour that people chose ("#RRGGBB"). */
export function getContrastingTextColor(hex: string, light = '#FFFFFF', dark = '#1A1A1A'): string {
  const digits = hex.replace('#', '');
  if (digits.length !== 6) return dark;
  return luminanceOf(`#${digits}`) > 0.45 ? dark : light;
}
