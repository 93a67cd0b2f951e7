/*
 * Draws line, ring, donut and bar charts from plain numbers. The geometry comes from
 * `chart-shapes`; the components turn it into SVG paths, or into nested views for the bars. Both
 * round charts stroke one full circle and show parts of it through dash patterns, over a track in
 * a neutral colour. Colours and sizes come from the caller, and the only state is the measured
 * width of the responsive line chart.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Path, Svg } from '#/ui/Svg';
import { Txt } from '#/ui/Txt';
import { radius, spacing } from '#/ui/tokens';
import { arcsOf, circlePath, curveOf, type Segment, stackOf } from './chart-shapes';

interface LineProps {
  points: number[];
  height: number;
  color: string;
  /** Fills the area under the line. */
  fillColor?: string;
  dotColor?: string;
}

export function LineChart({
  points,
  width,
  height,
  color,
  fillColor,
  dotColor = color,
}: LineProps & { width: number }) {
  // `curveOf` divides by the number of points less one, so a single point would give 0 / 0 and an
  // unreadable path.
  if (points.length < 2) return null;
  const curve = curveOf(points, width, height);
  // Joined pairs make one path, such as `M0 104L50 79.5L100 83.58` for the first points of a chart
  // 300 wide and 110 high.
  const line = `M${curve.map((point) => point.join(' ')).join('L')}`;
  return (
    <Svg width={width} height={height}>
      {fillColor && <Path d={`${line}L${width} ${height}L0 ${height}Z`} fill={fillColor} />}
      <Path
        d={line}
        fill="none"
        stroke={color}
        strokeWidth={2.5}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
      {/* A line without length and with round ends is a dot. */}
      <Path
        d={curve.map(([x, y]) => `M${x} ${y}h0`).join('')}
        stroke={dotColor}
        strokeWidth={7}
        strokeLinecap="round"
      />
    </Svg>
  );
}

/** As wide as the place it stands in. */
export function ResponsiveLineChart(chart: LineProps) {
  // Zero until the first layout, which keeps the chart out until there is a width to spread the
  // points over. Later layouts set it again and redraw the curve.
  const [width, setWidth] = useState(0);
  return (
    <View onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
      {width > 0 && <LineChart {...chart} width={width} />}
    </View>
  );
}

interface RingProps {
  size: number;
  strokeWidth: number;
  trackColor: string;
}

export function ProgressRing({
  size,
  strokeWidth,
  progress,
  color,
  trackColor,
}: RingProps & { progress: number; color: string }) {
  // A stroke lies half on each side of its path, so the radius gives up half of it: size 112 with
  // a stroke of 12 gives 50, and the outer edge lands at 56.
  const r = (size - strokeWidth) / 2;
  const length = 2 * Math.PI * r;
  // Held between 0 and 1 so the dash never outgrows the circle. Zero draws no arc at all, since
  // the round ends would still leave a dot. The gap is a full circumference, so the dash doesn't
  // come round a second time.
  const share = Math.min(Math.max(progress, 0), 1);
  const circle = { d: circlePath(size, r), fill: 'none', strokeWidth };
  return (
    <Svg width={size} height={size}>
      <Path {...circle} stroke={trackColor} />
      {share > 0 && (
        <Path
          {...circle}
          stroke={color}
          strokeLinecap="round"
          strokeDasharray={`${length * share} ${length}`}
        />
      )}
    </Svg>
  );
}

export function DonutChart({
  size,
  strokeWidth,
  segments,
  trackColor,
  centerLabel,
}: RingProps & { segments: Segment[]; centerLabel?: string }) {
  // For each arc, dash and gap add up to one circumference, and the negative offset pushes the
  // dash forward to its start. `arcsOf` leaves out empty segments, so each start is larger than
  // the one before and can serve as the key.
  const r = (size - strokeWidth) / 2;
  const length = 2 * Math.PI * r;
  const circle = { d: circlePath(size, r), fill: 'none', strokeWidth };
  return (
    <View style={{ width: size, height: size }}>
      <Svg width={size} height={size}>
        <Path {...circle} stroke={trackColor} />
        {arcsOf(segments).map(({ color, start, share }) => (
          <Path
            key={start}
            {...circle}
            stroke={color}
            strokeDasharray={`${length * share} ${length * (1 - share)}`}
            strokeDashoffset={-length * start}
          />
        ))}
      </Svg>
      {!!centerLabel && (
        <View style={styles.center}>
          <Txt size="lg" weight="bold">
            {centerLabel}
          </Txt>
        </View>
      )}
    </View>
  );
}

export function BarChart({
  bars,
  height,
  maxValue,
  barWidth = 20,
  trackColor,
}: {
  bars: { label: string; segments: Segment[] }[];
  height: number;
  maxValue: number;
  barWidth?: number;
  trackColor: string;
}) {
  return (
    <View style={styles.bars}>
      {bars.map(({ label, segments }, i) => {
        // The heights keep the order and number of the segments, empty ones included, so index `j`
        // finds the right one. If they add up to more than `fill`, the topmost segments are cut.
        const { fill, heights } = stackOf(segments, maxValue, height);
        return (
          <View key={i} style={styles.bar}>
            <View style={[styles.track, { width: barWidth, height, backgroundColor: trackColor }]}>
              <View style={[styles.fill, { height: fill }]}>
                {segments.map(({ color }, j) => (
                  <View key={j} style={{ height: heights[j], backgroundColor: color }} />
                ))}
              </View>
            </View>
            <Txt size="xs" weight="semibold" color="textSecondary">
              {label}
            </Txt>
          </View>
        );
      })}
    </View>
  );
}

/**
 * `center` covers the donut but lets touches through, so a card around it can still be pressed.
 */
const styles = StyleSheet.create({
  center: {
    position: 'absolute',
    inset: 0,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  bars: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'flex-end' },
  bar: { alignItems: 'center', gap: spacing.xs },
  track: { justifyContent: 'flex-end', borderRadius: radius.sm, overflow: 'hidden' },
  // The first segment stands at the bottom.
  fill: { flexDirection: 'column-reverse', overflow: 'hidden' },
});
