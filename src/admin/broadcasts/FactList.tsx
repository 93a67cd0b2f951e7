/*
 * Renders label and value pairs as lines, with the label at the start and the value pushed to the
 * end.
 */
import { StyleSheet, View } from 'react-native';
import { Txt } from '#/ui/Txt';
import type { ColorRole } from '#/ui/theme';
import { spacing } from '#/ui/tokens';

interface Fact {
  /**
   * Serves as the React key of its line too, so it must be unique within one list.
   */
  label: string;
  value: string;
  color?: ColorRole;
}

/** What is known of something: each name with its value at the end of the line. */
export const FactList = ({ facts }: { facts: Fact[] }) => (
  <View style={styles.list}>
    {facts.map(({ label, value, color }) => (
      <View key={label} style={styles.line}>
        <Txt size="sm" color="textSecondary">
          {label}
        </Txt>
        <Txt size="sm" weight="semibold" color={color} numberOfLines={2} style={styles.value}>
          {value}
        </Txt>
      </View>
    ))}
  </View>
);

/**
 * The value takes the width left by the label and is cut after two lines.
 */
const styles = StyleSheet.create({
  list: { gap: spacing.sm },
  line: { flexDirection: 'row', gap: spacing.md },
  value: { flex: 1, textAlign: 'right' },
});
