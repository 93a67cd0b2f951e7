/*
 * Draws a rounded search box with an icon, a text input and a button that clears it. The text
 * lives with the caller: typing and clearing both go out through `onChange`, and the box changes
 * when the new `value` comes back.
 */
import type { Ref } from 'react';
import { useTranslation } from 'react-i18next';
import {
  type StyleProp,
  StyleSheet,
  TextInput,
  type TextInputProps,
  View,
  type ViewStyle,
} from 'react-native';
import { cutText } from '#/core/text-length';
import { endsInDots, useFieldEdge } from './field-edge';
import { Icon } from './Icon';
import { IconButton } from './IconButton';
import { useColors } from './theme';
import { iconSize, minTouchTarget, radius, spacing, typography } from './tokens';

/**
 * The remaining `TextInput` props pass through and can replace defaults such as `returnKeyType` or
 * `autoCorrect`, but not `value`, `maxLength` or the inner style, which are set after them.
 */
export interface SearchFieldProps
  extends Omit<TextInputProps, 'style' | 'value' | 'onChangeText' | 'onChange'> {
  value: string;
  /**
   * Gets the text after `cutText` has applied the limit, or an empty string from the clear button.
   */
  onChange: (text: string) => void;
  /** What is searched; also its name for screen readers. */
  placeholder: string;
  /**
   * Goes to the outer box, not to the text input.
   */
  style?: StyleProp<ViewStyle>;
  /**
   * Travels with the other input props to the `TextInput`, so a caller can focus it.
   */
  ref?: Ref<TextInput>;
}

/** Takes up to 100 characters, which is what searches of the backend look at, or `maxLength`. */
export function SearchField({
  value,
  onChange,
  placeholder,
  maxLength = 100,
  style,
  ...input
}: SearchFieldProps) {
  const colors = useColors();
  const { t } = useTranslation('ui');
  // The hook is given the caller's props because its handlers are spread after them and win where
  // names are the same.
  const { borderColor, handlers } = useFieldEdge(input);
  return (
    <View
      style={[
        styles.box,
        { backgroundColor: colors.surface, borderColor },
        !value && styles.empty,
        style,
      ]}
    >
      <Icon name="search" size={iconSize.md} color={colors.textSecondary} />
      <TextInput
        role="searchbox"
        aria-label={placeholder}
        placeholder={placeholder}
        placeholderTextColor={colors.textSecondary}
        cursorColor={colors.primary}
        selectionColor={colors.primary}
        returnKeyType="search"
        autoCorrect={false}
        {...input}
        {...handlers}
        value={value}
        maxLength={maxLength}
        onChangeText={(text) => onChange(cutText(text, maxLength))}
        style={[styles.input, { color: colors.textPrimary }]}
      />
      {value !== '' && (
        <IconButton
          icon="close-circle"
          label={t('clearSearch')}
          size={iconSize.md}
          color="textSecondary"
          onPress={() => onChange('')}
        />
      )}
    </View>
  );
}

/**
 * The box itself has no right padding, as the clear button stands there once there is text.
 * `minWidth: 0` lets the input shrink below its natural width in browsers instead of pushing that
 * button out.
 */
const styles = StyleSheet.create({
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: minTouchTarget,
    paddingLeft: 12,
    borderRadius: radius.full,
    borderWidth: 1,
  },
  // A long placeholder ends before the round edge.
  empty: { paddingRight: 12 },
  input: {
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    fontSize: typography.size.md,
    paddingVertical: 0,
    ...endsInDots,
  },
});
