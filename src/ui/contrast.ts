const linear = (channel: number) =>
  channel <= 0.03928 ? channel / 12.92 : ((channel + 0.055) / 1.055) ** 2.4;

/** Which of two text colours reads better on a colour that people chose ("#RRGGBB"). */
export function getContrastingTextColor(hex: string, light = '#FFFFFF', dark = '#1A1A1A'): string {
  const digits = hex.replace('#', '');
  if (digits.length !== 6) return dark;
  const [red, green, blue] = [0, 2, 4].map((at) =>
    linear(Number.parseInt(digits.slice(at, at + 2), 16) / 255),
  );
  return 0.2126 * red! + 0.7152 * green! + 0.0722 * blue! > 0.45 ? dark : light;
}
