/*
 * Shows the chosen country in a field that looks like an input and opens `CountrySheet` when
 * pressed. The choice belongs to the caller and comes back through `value`; only whether the sheet
 * is open is kept here.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { CountryFlag } from '#/ui/CountryFlag';
import { FieldLabel } from '#/ui/FieldLabel';
import { Icon } from '#/ui/Icon';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import type { SupportedCountry } from '../countries';
import { CountrySheet } from './CountrySheet';

export function CountrySelect({
  value,
  onChange,
  label,
  placeholder,
  accessibilityLabel = label,
}: {
  /**
   * Null shows the placeholder in the secondary colour, without a flag.
   */
  value: SupportedCountry | null;
  onChange: (country: SupportedCountry) => void;
  /** Stands above the field and titles the list. */
  label: string;
  placeholder: string;
  /**
   * Falls back to `label`, which therefore has to be destructured before it. The chosen name is
   * added for screen readers: "Country" with Norway picked is read as "Country, Norway".
   */
  accessibilityLabel?: string;
}) {
  const colors = useColors();
  // Set to true by the field and to false by the sheet's `onClose`, which also runs after a pick.
  const [open, setOpen] = useState(false);
  return (
    <View style={styles.field}>
      <FieldLabel>{label}</FieldLabel>
      <Tap
        aria-label={value ? `${accessibilityLabel}, ${value.name}` : accessibilityLabel}
        aria-expanded={open}
        onPress={() => setOpen(true)}
        style={[styles.box, { borderColor: colors.border, backgroundColor: colors.surface }]}
      >
        {value && <CountryFlag iso2={value.iso2} />}
        <Txt color={value ? 'textPrimary' : 'textSecondary'} numberOfLines={1} style={styles.name}>
          {value?.name ?? placeholder}
        </Txt>
        <Icon name="chevron-down" size={iconSize.sm} color={colors.textSecondary} />
      </Tap>
      <CountrySheet visible={open} title={label} onPick={onChange} onClose={() => setOpen(false)} />
    </View>
  );
}

/**
 * `name` takes the free width, which keeps the chevron at the right edge and cuts a long name to
 * one line.
 */
const styles = StyleSheet.create({
  field: { gap: spacing.xs },
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 48,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderRadius: radius.md,
  },
  name: { flex: 1 },
});
