import { StyleSheet, View } from 'react-native';
import { Txt } from '#/ui/Txt';
import type { ColorRole } from '#/ui/theme';
import { spacing } from '#/ui/tokens';

/** A line of a bill. */
export function AmountRow({
  label,
  amount,
  color,
  strong = false,
}: {
  label: string;
  amount: string;
  color?: ColorRole;
  strong?: boolean;
}) {
  const weight = strong ? 'bold' : 'regular';
  return (
    <View style={styles.row}>
      <Txt weight={weight} color={color} style={styles.label}>
        {label}
      </Txt>
      <Txt weight={strong ? 'bold' : 'medium'} color={color}>
        {amount}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: spacing.md },
  label: { flex: 1 },
});
