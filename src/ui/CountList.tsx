/*
 * Draws one bordered line per entry, in the order given, without sorting or adding up; an empty
 * array gives an empty view.
 */
import { StyleSheet, View } from 'react-native';
import { Txt } from './Txt';
import { useColors } from './theme';
import { spacing } from './tokens';

/** Names, each with its number at the end of the line. */
export function CountList({ counts }: { counts: { name: string; count: number }[] }) {
  const colors = useColors();
  // The name doubles as the React key, so no two entries may share one.
  return (
    <View>
      {counts.map(({ name, count }) => (
        <View key={name} style={[styles.line, { borderBottomColor: colors.border }]}>
          <Txt size="sm" style={styles.name}>
            {name}
          </Txt>
          <Txt size="sm" weight="semibold">
            {count}
          </Txt>
        </View>
      ))}
    </View>
  );
}

/**
 * The name takes all the spare width, which pushes the number to the end.
 */
const styles = StyleSheet.create({
  line: { flexDirection: 'row', gap: spacing.md, paddingVertical: 10, borderBottomWidth: 1 },
  name: { flex: 1 },
});
