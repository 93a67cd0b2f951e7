import { StyleSheet, View } from 'react-native';
import { ChipRow, type Choice } from './ChipRow';
import { SearchField } from './SearchField';
import { spacing } from './tokens';

/** What a list is searched and filtered by. Stands in its `header`, so that it stays when nothing is found. */
export function FilterBar<K extends string>({
  search,
  onSearch,
  placeholder,
  maxLength = 60,
  choices,
  active,
  onChange,
  label,
  inset = spacing.md,
}: {
  search: string;
  onSearch: (text: string) => void;
  /** What is searched. */
  placeholder: string;
  maxLength?: number;
  choices?: readonly Choice<K>[];
  active?: K | null;
  onChange?: (key: K) => void;
  /** Names the choices for screen readers. */
  label?: string;
  /** The padding of what the bar stands in. */
  inset?: number;
}) {
  return (
    <View style={styles.bar}>
      <SearchField
        value={search}
        onChange={onSearch}
        maxLength={maxLength}
        placeholder={placeholder}
        autoCapitalize="none"
      />
      {choices && onChange && (
        <ChipRow
          label={label}
          inset={inset}
          active={active ?? null}
          onChange={onChange}
          choices={choices}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ bar: { gap: spacing.sm } });
