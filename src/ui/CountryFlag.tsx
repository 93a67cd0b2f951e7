/*
 * Draws small flags as SVG paths computed for the exact pixel size asked for. `FLAGS` maps a
 * country code to a function of width and height that returns shapes, and `CountryFlag` paints
 * them in array order, so later shapes cover earlier ones. A code without an entry is written out
 * as text in the same box.
 */
import { StyleSheet, View } from 'react-native';
import { Path, Svg } from './Svg';
import { Txt } from './Txt';
import { useColors } from './theme';

/**
 * Areas set `fill` and bands set `stroke`; one of the two must be there, since it is also part of
 * the React key.
 */
interface Shape {
  d: string;
  fill?: string;
  stroke?: string;
  strokeWidth?: number;
}

const rect = (x: number, y: number, w: number, h: number, fill: string): Shape => ({
  d: `M${x} ${y}h${w}v${h}h${-w}z`,
  fill,
});
/**
 * Three equal vertical bands: at a width of 20 they start at 0, 6.67 and 13.33.
 */
const upright = (colors: string[]) => (w: number, h: number) =>
  colors.map((color, i) => rect((i * w) / 3, 0, w / 3, h, color));
/** A band from the lower left to the upper right corner, longer than it so that no corner is cut. */
const diagonal = (w: number, h: number, stroke: string, strokeWidth: number): Shape => ({
  d: `M${-w} ${2 * h}L${2 * w} ${-h}`,
  stroke,
  strokeWidth,
});

const FLAGS: Record<string, (w: number, h: number) => Shape[]> = {
  // Two triangles meet along the diagonal and the band covers the seam. At a height of 14 it is
  // 4.2 thick.
  CG: (w, h) => [
    { d: `M0 0h${w}L0 ${h}z`, fill: '#009543' },
    { d: `M${w} 0v${h}h${-w}z`, fill: '#DC241F' },
    diagonal(w, h, '#FCD116', Math.max(2, h * 0.3)),
  ],
  // The narrower band must come last to lie on the wider one: at a height of 14, 2.24 over 5.04
  // leaves an edge of 1.4 on each side. Both have the same `d`, which is why the key adds the
  // colour.
  CD: (w, h) => [
    rect(0, 0, w, h, '#007FFF'),
    diagonal(w, h, '#F7D618', Math.max(3, h * 0.36)),
    diagonal(w, h, '#CE1021', Math.max(1, h * 0.16)),
  ],
  CI: upright(['#F77F00', '#FFFFFF', '#009E60']),
  CM: upright(['#007A5E', '#CE1126', '#FCD116']),
  GN: upright(['#CE1126', '#FCD116', '#009460']),
  // Three equal bands again, but stacked from top to bottom.
  GA: (w, h) =>
    ['#009E60', '#FCD116', '#3A75C4'].map((color, i) => rect(0, (i * h) / 3, w, h / 3, color)),
  BJ: (w, h) => [
    rect(0, 0, w * 0.35, h, '#008751'),
    rect(w * 0.35, 0, w * 0.65, h / 2, '#FCD116'),
    rect(w * 0.35, h / 2, w * 0.65, h / 2, '#E8112D'),
  ],
};

/** A country's flag, or its code where the flag is not drawn. Decorative: the name stands beside. */
export function CountryFlag({ iso2, size = 20 }: { iso2: string; size?: number }) {
  const colors = useColors();
  // A size of 20 gives a height of 14. Rounding keeps the box on whole units.
  const height = Math.round(size * 0.7);
  // Undefined for a code that has no entry, which selects the text below. The lookup is
  // case-sensitive, and the keys are upper case.
  const shapes = FLAGS[iso2]?.(size, height);
  return (
    <View
      aria-hidden
      style={[
        styles.flag,
        { width: size, height, borderColor: colors.border, backgroundColor: colors.surface },
      ]}
    >
      {shapes ? (
        <Svg width={size} height={height} viewBox={`0 0 ${size} ${height}`}>
          {shapes.map((shape) => (
            <Path key={shape.d + (shape.fill ?? shape.stroke)} {...shape} />
          ))}
        </Svg>
      ) : (
        <Txt
          allowFontScaling={false}
          weight="bold"
          color="textSecondary"
          numberOfLines={1}
          style={{ fontSize: Math.max(8, size * 0.42), lineHeight: height }}
        >
          {iso2}
        </Txt>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  flag: {
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderRadius: 2,
    borderWidth: StyleSheet.hairlineWidth,
  },
});
