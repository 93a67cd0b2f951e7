import { StyleSheet, TextInput, type TextInputProps } from 'react-native';
import { useFieldEdge } from '#/ui/field-edge';
import { useColors } from '#/ui/theme';
import { radius, spacing, typography } from '#/ui/tokens';

const CODE_LENGTH = 6;

/** A one-time code, in figures large enough to compare with a message. */
export function CodeInput({
  label,
  invalid = false,
  ...input
}: Omit<TextInputProps, 'style'> & { label: string; invalid?: boolean }) {
  const colors = useColors();
  const { borderColor, handlers } = useFieldEdge(input, invalid);
  return (
    <TextInput
      aria-label={label}
      aria-invalid={invalid}
      placeholder="000000"
      inputMode="numeric"
      autoComplete="one-time-code"
      maxLength={CODE_LENGTH}
      placeholderTextColor={`${colors.textSecondary}80`}
      cursorColor={colors.primary}
      selectionColor={colors.primary}
      {...input}
      {...handlers}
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
