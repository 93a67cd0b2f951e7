/*
 * Wraps a `TextInput` for one-time codes and hands its caller nothing but digits, cut to the
 * wanted length. The caller holds the value; only the look of the edge comes from `useFieldEdge`.
 */
import { StyleSheet, TextInput, type TextInputProps } from 'react-native';
import { useFieldEdge } from '#/ui/field-edge';
import { useColors } from '#/ui/theme';
import { radius, spacing, typography } from '#/ui/tokens';

/** A one-time code, in figures large enough to compare with a message. */
export function CodeInput({
  label,
  length = 6,
  invalid = false,
  onChange,
  ...input
}: Pick<TextInputProps, 'autoFocus' | 'value' | 'placeholder' | 'onSubmitEditing'> & {
  label: string;
  length?: number;
  invalid?: boolean;
  /**
   * Digits are filtered before the cut, so a pasted "12 34-567" becomes "1234567" and arrives as
   * "123456" at the default length.
   */
  onChange: (code: string) => void;
}) {
  // The placeholder appends "80" to `textSecondary` as its alpha, about half opacity, which needs
  // that colour to be a six-digit hex value.
  const colors = useColors();
  // `handlers` are spread after the caller's props, so they win where both set the same one.
  const { borderColor, handlers } = useFieldEdge({}, invalid);
  return (
    <TextInput
      aria-label={label}
      aria-invalid={invalid}
      placeholder="000000"
      inputMode="numeric"
      autoComplete="one-time-code"
      placeholderTextColor={`${colors.textSecondary}80`}
      cursorColor={colors.primary}
      selectionColor={colors.primary}
      {...input}
      {...handlers}
      // Not by `maxLength`: what is pasted may hold more than its digits.
      onChangeText={(text) => onChange(text.replace(/\D/g, '').slice(0, length))}
      style={[
        styles.input,
        { color: colors.textPrimary, borderColor, backgroundColor: colors.surface },
      ]}
    />
  );
}

const styles = StyleSheet.create({
  input: {
    width: '100%',
    minHeight: 64,
    paddingHorizontal: spacing.md,
    borderWidth: 1,
    borderRadius: radius.md,
    fontSize: typography.size.xxl,
    fontWeight: '600',
    letterSpacing: 10,
    textAlign: 'center',
  },
});
