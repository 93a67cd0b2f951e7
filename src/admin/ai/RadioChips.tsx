/*
 * Draws a few choices as a radio group without state of its own: the caller holds the value, and a
 * press only reports the key of the pressed chip.
 */
import { StyleSheet, View } from 'react-native';
import { Chip } from '#/ui/Chip';
import { spacing } from '#/ui/tokens';

/** One of a few values. */
export const RadioChips = <K extends string | null>({
  label,
  choices,
  value,
  onChange,
}: {
  label: string;
  choices: readonly { key: K; label: string }[];
  /**
   * Compared strictly with each key. A value that matches none leaves every chip unselected.
   */
  value: K;
  onChange: (key: K) => void;
}) => (
  <View role="radiogroup" aria-label={label} style={styles.chips}>
    {choices.map((choice) => (
      <Chip
        key={choice.key}
        radio
        label={choice.label}
        selected={choice.key === value}
        onPress={() => onChange(choice.key)}
      />
    ))}
  </View>
);

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.sm },
});
