import { ScrollView, StyleSheet, View } from 'react-native';
import { Chip } from './Chip';
import type { IconName } from './Icon';
import { RailArrowOverlay, useHorizontalRail } from './rail';
import { spacing } from './tokens';

export interface Choice<K extends string> {
  key: K;
  label: string;
  icon?: IconName;
  /** How many there are of this choice. */
  count?: number;
}

/** One choice out of a few, in a row that scrolls sideways: the filters above a list. */
export function ChipRow<K extends string>({
  choices,
  active,
  onChange,
  label,
  inset = 0,
  fill,
}: {
  choices: readonly Choice<K>[];
  active: K | null;
  onChange: (key: K) => void;
  /** Names the row for screen readers. */
  label?: string;
  /** The padding of what the row stands in, over which it scrolls to the edges. */
  inset?: number;
  /** The colour of the chosen one, if not the theme's. */
  fill?: string | null;
}) {
  const { railProps, arrows } = useHorizontalRail();
  const side = Math.max(inset, spacing.xs);
  return (
    <View role="group" aria-label={label} style={{ marginHorizontal: -side }}>
      <ScrollView
        {...railProps}
        keyboardShouldPersistTaps="handled"
        style={styles.rail}
        contentContainerStyle={[styles.chips, { paddingHorizontal: side }]}
      >
        {choices.map(({ key, ...choice }) => (
          <Chip
            key={key}
            quiet
            {...choice}
            fill={fill}
            selected={key === active}
            onPress={() => onChange(key)}
          />
        ))}
      </ScrollView>
      <RailArrowOverlay {...arrows} />
    </View>
  );
}

const styles = StyleSheet.create({
  // Room for the ring around the focused chip, which the rail would cut.
  rail: { marginVertical: -spacing.xs },
  chips: { gap: spacing.sm, alignItems: 'center', paddingVertical: spacing.xs },
});
