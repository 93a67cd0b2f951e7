import type { ReactNode, Ref } from 'react';
import { StyleSheet, TextInput, type TextInputProps, View } from 'react-native';
import { cutText } from '#/core/text-length';
import { followsText, useFieldEdge, useFittedField } from './field-edge';
import { useColors } from './theme';
import { typography } from './tokens';
import { useTypedText } from './typed-texts';

/** Where a message or comment is written: it grows with the text. Name it with `aria-label`. */
export function GrowingInput({
  head,
  ref,
  onChangeText,
  ...input
}: Omit<TextInputProps, 'style' | 'multiline' | 'onFocus' | 'onBlur'> & {
  /** Stands above the text, inside the field. */
  head?: ReactNode;
  ref?: Ref<TextInput>;
}) {
  const colors = useColors();
  const { borderColor, handlers } = useFieldEdge({});
  useTypedText(input.value);
  const field = useFittedField(ref);
  return (
    <View style={[styles.frame, { backgroundColor: colors.surface, borderColor }]}>
      {head}
      <TextInput
        ref={field}
        placeholderTextColor={colors.textSecondary}
        cursorColor={colors.primary}
        selectionColor={colors.primary}
        multiline
        {...input}
        {...handlers}
        onChangeText={(text) => onChangeText?.(cutText(text, input.maxLength))}
        style={[styles.input, { color: colors.textPrimary }]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1, borderWidth: 1, borderRadius: 22, paddingHorizontal: 12 },
  input: {
    // Whole lines only: the padding of a scrolled field would show half of the next.
    minHeight: 22,
    maxHeight: 5 * 22,
    marginVertical: 10,
    paddingVertical: 0,
    fontSize: typography.size.md,
    lineHeight: 22,
    ...followsText,
  },
});
