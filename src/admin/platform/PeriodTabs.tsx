/*
 * Draws a wrapping row of tab chips, one for each period, and hands a press to the caller, which
 * owns the chosen period.
 */
import { StyleSheet, View } from 'react-native';
import { Chip } from '#/ui/Chip';
import { spacing } from '#/ui/tokens';

/** How far back the figures below reach. */
export function PeriodTabs<P extends number>({
  periods,
  value,
  onChange,
  labelOf,
}: {
  /**
   * Each number is also the React key of its chip, so a period must not occur twice.
   */
  periods: readonly P[];
  value: P;
  onChange: (period: P) => void;
  labelOf: (period: P) => string;
}) {
  return (
    <View role="tablist" style={styles.tabs}>
      {periods.map((period) => (
        <Chip
          key={period}
          tab
          label={labelOf(period)}
          selected={period === value}
          onPress={() => onChange(period)}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  tabs: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xs },
});
