/*
 * Lays out label and value pairs as rows, with a line between neighbours but none above the first.
 */
import { StyleSheet, View } from 'react-native';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { spacing } from '#/ui/tokens';

export interface Field {
  /**
   * Also the React key of the row, so it must be unique within one list.
   */
  label: string;
  /**
   * An empty string shows the dash as well. A zero has to be passed as the text "0", which is
   * kept.
   */
  value: string | null | undefined;
}

/** Facts with their names, in the lines of a card; a missing one is a dash. */
export function FieldList({ fields }: { fields: readonly Field[] }) {
  const colors = useColors();
  return (
    <View>
      {fields.map(({ label, value }, place) => (
        <View
          key={label}
          style={[styles.field, place > 0 && { borderTopWidth: 1, borderColor: colors.border }]}
        >
          <Txt size="sm" color="textSecondary" style={styles.label}>
            {label}
          </Txt>
          <Txt size="sm" weight="semibold" selectable style={styles.value}>
            {value || '—'}
          </Txt>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  field: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    gap: spacing.md,
    paddingVertical: spacing.sm,
  },
  label: { flexShrink: 1 },
  value: { flexShrink: 1, textAlign: 'right' },
});
