/*
 * Draws one chip per tab and reports the pressed key; the parent holds the selection.
 */
import { StyleSheet, View } from 'react-native';
import { Chip } from '#/ui/Chip';
import type { TabItem } from '#/ui/SectionTabs';
import { spacing } from '#/ui/tokens';

/** The lists of one screen, as chips that wrap on a phone. */
export function AdminTabBar<K extends string>({
  tabs,
  value,
  onChange,
}: {
  tabs: readonly TabItem<K>[];
  /**
   * Must come back changed after `onChange`, or the selected chip stays as it was.
   */
  value: K;
  /**
   * Called for the selected tab too, since the keys aren't compared first.
   */
  onChange: (key: K) => void;
}) {
  return (
    <View role="tablist" style={styles.bar}>
      {tabs.map(({ key, label }) => (
        <Chip key={key} tab label={label} selected={key === value} onPress={() => onChange(key)} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    columnGap: spacing.sm,
    rowGap: spacing.xs,
    paddingHorizontal: spacing.md,
    paddingTop: spacing.md,
  },
});
