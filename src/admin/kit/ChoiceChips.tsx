import { StyleSheet, View } from 'react-native';
import { Chip } from '#/ui/Chip';
import { spacing } from '#/ui/tokens';

/** One of a few values, of which the chosen one is filled. */
export function ChoiceChips<K extends string>({
  label,
  choices,
  value,
  pending,
  disabled,
  onChange,
  onAgain,
}: {
  /** Names the choice for screen readers. */
  label: string;
  choices: readonly { key: K; label: string }[];
  value: K;
  /** The one that is being saved. */
  pending?: K | null;
  disabled?: boolean;
  onChange: (key: K) => void;
  /** When the chosen one is pressed again: takes it back, or saves it once more. */
  onAgain?: () => void;
}) {
  return (
    <View role="radiogroup" aria-label={label} style={styles.chips}>
      {choices.map((choice) => (
        <Chip
          key={choice.key}
          radio
          label={choice.label}
          selected={choice.key === value}
          busy={choice.key === pending}
          disabled={(disabled || !!pending) && choice.key !== value}
          onPress={() => {
            if (disabled || pending) return;
            if (choice.key === value) onAgain?.();
            else onChange(choice.key);
          }}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  // Each has room above and below already.
  chips: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.sm },
});
