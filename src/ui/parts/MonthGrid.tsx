import { useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { type GestureResponderEvent, StyleSheet, View } from 'react-native';
import { type DateRange, dateOfKey, dayAt, monthWeeks } from '../date-range';
import { formatDateTime } from '../dates';
import { Tap } from '../Tap';
import { Txt } from '../Txt';
import { useColors } from '../theme';
import { radius } from '../tokens';
import { drawingArea } from './drawing-area';

/** The days of a month. A press chooses one, and drawing on chooses all up to the finger. */
export function MonthGrid({
  month,
  value: { start, end },
  onChange,
}: {
  month: Date;
  value: DateRange;
  onChange: (range: DateRange) => void;
}) {
  const colors = useColors();
  const { i18n } = useTranslation();
  const grid = useRef<View>(null);
  const box = useRef({ x: 0, y: 0, cell: 0 });
  const first = useRef<string | null>(null);
  const weeks = monthWeeks(month);

  const dayUnder = ({ nativeEvent }: GestureResponderEvent) => {
    const { x, y, cell } = box.current;
    return dayAt(weeks, cell, { x: nativeEvent.pageX - x, y: nativeEvent.pageY - y });
  };
  const press = (event: GestureResponderEvent) => {
    // Measured at each press, because the sheet around it has moved since the layout.
    grid.current?.measureInWindow((x, y, width) => {
      box.current = { x, y, cell: width / 7 };
      const day = dayUnder(event);
      first.current = day;
      if (day) onChange({ start: day, end: day });
    });
    // Keeps scroll views from taking over the gesture.
    return true;
  };
  const draw = (event: GestureResponderEvent) => {
    const day = dayUnder(event);
    if (!day || !first.current) return;
    const [from, to] = [first.current, day].sort();
    if (from !== start || to !== end) onChange({ start: from!, end: to! });
  };

  return (
    <View
      ref={grid}
      {...drawingArea}
      onStartShouldSetResponderCapture={() => true}
      onResponderGrant={press}
      onResponderMove={draw}
      onResponderTerminationRequest={() => false}
    >
      {weeks.map((week, row) => (
        <View key={row} style={styles.week}>
          {week.map((day, column) => {
            if (!day) return <View key={column} style={styles.day} />;
            const isEdge = day === start || day === end;
            const isBetween = start !== null && end !== null && start < day && day < end;
            return (
              <Tap
                key={day}
                aria-label={formatDateTime(dateOfKey(day), i18n.language, 'date')}
                aria-pressed={isEdge || isBetween}
                // For keyboards and screen readers, which don't draw.
                onPress={() => onChange({ start: day, end: day })}
                style={styles.day}
              >
                {isBetween && (
                  <View style={[styles.band, { backgroundColor: `${colors.primary}1A` }]} />
                )}
                <View style={[styles.circle, isEdge && { backgroundColor: colors.primary }]}>
                  <Txt
                    size="sm"
                    selectable={false}
                    weight={isEdge ? 'bold' : 'regular'}
                    color={isEdge ? 'primaryContrast' : 'textPrimary'}
                  >
                    {Number(day.slice(-2))}
                  </Txt>
                </View>
              </Tap>
            );
          })}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  week: { flexDirection: 'row' },
  day: { flex: 1, aspectRatio: 1, alignItems: 'center', justifyContent: 'center' },
  band: { position: 'absolute', top: '15%', bottom: '15%', left: 0, right: 0 },
  circle: {
    width: '84%',
    height: '84%',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
  },
});
