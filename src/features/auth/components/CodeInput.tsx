import { useState } from 'react';
import { StyleSheet, TextInput, type TextInputProps } from 'react-native';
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
  const [focused, setFocused] = useState(false);
  const edge = invalid ? colors.danger : focused ? colors.primary : colors.border;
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
      onFocus={() => setFocused(true)}
      onBlur={() => setFocused(false)}
      style={[
        styles.input,
        { color: colors.textPrimary, borderColor: edge, backgroundColor: colors.surface },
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
