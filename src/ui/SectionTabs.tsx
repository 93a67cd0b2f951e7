import { StyleSheet, View } from 'react-native';
import { Tap } from './Tap';
import { Txt } from './Txt';
import { useColors } from './theme';
import { minTouchTarget, spacing } from './tokens';

export interface TabItem<K extends string = string> {
  key: K;
  label: string;
}

/** Switches between the sections of one screen. */
export function SectionTabs<K extends string>({
  tabs,
  activeKey,
  onChange,
}: {
  tabs: readonly TabItem<K>[];
  activeKey: K;
  onChange: (key: K) => void;
}) {
  const colors = useColors();
  const isMany = tabs.length > 3;
  return (
    <View
      role="tablist"
      style={[styles.row, isMany && styles.wrap, { borderBottomColor: colors.border }]}
    >
      {tabs.map(({ key, label }) => {
        const active = key === activeKey;
        return (
          <Tap
            key={key}
            role="tab"
            aria-label={label}
            aria-selected={active}
            onPress={() => onChange(key)}
            style={[styles.tab, isMany && styles.asWideAsItsText]}
          >
            <Txt size="sm" weight="semibold" color={active ? 'primary' : 'textSecondary'} center>
              {label}
            </Txt>
            <View style={[styles.indicator, active && { backgroundColor: colors.primary }]} />
          </Tap>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', borderBottomWidth: 1 },
  tab: {
    flex: 1,
    minHeight: minTouchTarget,
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: spacing.xs,
    paddingTop: spacing.sm,
    paddingHorizontal: spacing.xs,
  },
  // So that many of them fit side by side on a phone, or else below each other.
  wrap: { flexWrap: 'wrap' },
  asWideAsItsText: { flexBasis: 'auto', paddingHorizontal: spacing.sm },
  indicator: { width: '60%', height: 2, borderRadius: 1 },
});
