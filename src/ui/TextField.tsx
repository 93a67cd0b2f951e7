import { type ReactNode, type Ref, useId } from 'react';
import {
  type StyleProp,
  StyleSheet,
  TextInput,
  type TextInputProps,
  View,
  type ViewStyle,
} from 'react-native';
import { cutText } from '#/core/text-length';
import { useFirstTexts } from '#/i18n/first-texts';
import { ErrorTooltip } from './ErrorTooltip';
import { FieldLabel } from './FieldLabel';
import { endsInDots, followsText, useFieldEdge, useFittedField } from './field-edge';
import { Txt } from './Txt';
import { useColors } from './theme';
import { radius, spacing, typography } from './tokens';
import { useTypedText } from './typed-texts';

export interface TextFieldProps extends Omit<TextInputProps, 'style'> {
  label: string;
  /** The label is read out but not drawn, where the place says what is typed. */
  hideLabel?: boolean;
  error?: string | null;
  /** Marks it as wrong where the message stands elsewhere. */
  isInvalid?: boolean;
  hint?: string;
  /** Shows how much of `maxLength` is used. */
  counter?: boolean;
  leading?: ReactNode;
  /** A control inside the field, at its end, such as an `IconButton`. */
  trailing?: ReactNode;
  /** Says at its end that what is typed is being looked up: a line below would move what is pressed next. */
  isChecking?: boolean;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<TextInput>;
}

export function TextField({
  label,
  hideLabel,
  error,
  isInvalid = false,
  hint,
  counter,
  leading,
  trailing,
  isChecking = false,
  style,
  onFocus,
  onBlur,
  onChangeText,
  ref,
  ...input
}: TextFieldProps) {
  const colors = useColors();
  const { t } = useFirstTexts('common');
  const { borderColor, handlers } = useFieldEdge({ onFocus, onBlur }, isInvalid || Boolean(error));
  const field = useFittedField(ref);
  const noteId = useId();
  useTypedText(input.multiline ? input.value : undefined);
  const counted = counter && input.maxLength;
  // A stored text may be longer than what is typed today: it may get shorter, but is not cut.
  const room = input.maxLength && Math.max(input.maxLength, input.value?.length ?? 0);
  return (
    <View style={[styles.field, style]}>
      {!hideLabel && <FieldLabel>{label}</FieldLabel>}
      <View
        style={[
          styles.box,
          { borderColor, backgroundColor: colors.surface },
          input.editable === false && styles.disabled,
        ]}
      >
        {leading}
        <TextInput
          aria-label={label}
          accessibilityHint={hint}
          aria-describedby={error || hint ? noteId : undefined}
          aria-invalid={isInvalid || Boolean(error)}
          placeholderTextColor={colors.textSecondary}
          cursorColor={colors.primary}
          selectionColor={colors.primary}
          // Unless told what a field is for, browsers offer whatever was typed elsewhere.
          autoComplete="off"
          textAlignVertical={input.multiline ? 'top' : 'center'}
          {...input}
          {...handlers}
          ref={field}
          maxLength={room}
          // Devices cut a pasted text at `maxLength` even in the middle of an emoji.
          onChangeText={(text) => onChangeText?.(cutText(text, room))}
          style={[
            styles.input,
            input.multiline && [
              styles.area,
              { minHeight: (input.numberOfLines ?? 4) * LINE_HEIGHT },
            ],
            { color: colors.textPrimary, textAlign: input.textAlign },
          ]}
        />
        {isChecking && (
          <Txt size="xs" color="textSecondary" style={styles.checking}>
            {t('loading')}
          </Txt>
        )}
        {trailing}
      </View>
      <ErrorTooltip id={noteId} message={error} />
      {((hint && !error) || counted) && (
        <View style={styles.notes}>
          <Txt id={error ? undefined : noteId} size="xs" color="textSecondary" style={styles.hint}>
            {error ? '' : hint}
          </Txt>
          {counted && (
            <Txt size="xs" color="textSecondary">
              {`${input.value?.length ?? 0}/${input.maxLength}`}
            </Txt>
          )}
        </View>
      )}
    </View>
  );
}

const LINE_HEIGHT = 22;

const styles = StyleSheet.create({
  field: { gap: spacing.xs },
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    borderWidth: 1,
    borderRadius: radius.md,
    minHeight: 48,
  },
  disabled: { opacity: 0.6 },
  input: {
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    paddingHorizontal: 12,
    paddingVertical: 10,
    fontSize: typography.size.md,
    ...endsInDots,
  },
  // The room above and below lies outside of what scrolls, so that only whole lines show.
  area: {
    maxHeight: 12 * LINE_HEIGHT,
    lineHeight: LINE_HEIGHT,
    marginVertical: 10,
    paddingVertical: 0,
    ...followsText,
  },
  checking: { paddingRight: 12 },
  notes: { flexDirection: 'row', gap: spacing.sm },
  hint: { flex: 1 },
});
