/*
 * Renders options as chips and answers a press with a whole new selection. The parent owns
 * `selected`; the only state kept here is whether a long list is unfolded.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Chip } from './Chip';
import type { IconName } from './Icon';
import { MoreToggle } from './MoreToggle';
import { spacing } from './tokens';

export interface MultiSelectOption<V extends string = string> {
  value: V;
  label: string;
  icon?: IconName;
}

/** Several values out of a fixed list, in the order in which they were chosen. */
export function MultiSelectChips<V extends string>({
  options,
  selected,
  onChange,
  max,
  collapsedCount,
}: {
  options: readonly MultiSelectOption<V>[];
  selected: readonly V[];
  /**
   * Gets a new array, and `selected` itself is left as it is. With a and b chosen, pressing c
   * gives a, b, c; pressing a after that gives b, c.
   */
  onChange: (selected: V[]) => void;
  max?: number;
  /** How many options are shown at first; chosen ones further down are shown as well. */
  collapsedCount?: number;
}) {
  const { t } = useTranslation('common');
  const [expanded, setExpanded] = useState(false);

  // At the limit only the chips that are not chosen are disabled, so that one can still be taken
  // off to make room.
  const full = max !== undefined && selected.length >= max;
  const collapsible = collapsedCount !== undefined && options.length > collapsedCount;
  const shown =
    collapsible && !expanded
      ? options.filter(({ value }, index) => index < collapsedCount || selected.includes(value))
      : options;
  // With 10 options, a `collapsedCount` of 4 and a choice at index 7, 5 are shown and the toggle
  // says "(+5)". If all those further down are chosen, this is 0 and there is no toggle until it
  // has something to hide.
  const hidden = options.length - shown.length;
  const toggle = t(expanded ? 'expandableText.showLess' : 'expandableText.showMore');
  return (
    <View style={styles.chips}>
      {shown.map(({ value, ...option }) => {
        const chosen = selected.includes(value);
        return (
          <Chip
            key={value}
            {...option}
            selected={chosen}
            disabled={full && !chosen}
            onPress={() =>
              onChange(chosen ? selected.filter((other) => other !== value) : [...selected, value])
            }
          />
        );
      })}
      {collapsible && (expanded || hidden > 0) && (
        <MoreToggle
          text={expanded ? toggle : `${toggle} (+${hidden})`}
          label={toggle}
          expanded={expanded}
          onChange={setExpanded}
          style={styles.toggle}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.sm },
  toggle: { paddingHorizontal: spacing.sm },
});
