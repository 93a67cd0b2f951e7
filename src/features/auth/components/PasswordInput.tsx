/*
 * Wraps `TextField` with an eye button that toggles between hidden and readable text, and strips
 * white space before the caller sees it.
 */
import { useState } from 'react';
import { useFirstTexts } from '#/i18n/first-texts';
import { IconButton } from '#/ui/IconButton';
import { TextField, type TextFieldProps } from '#/ui/TextField';
import { iconSize } from '#/ui/tokens';
import { PASSWORD_MAX_BYTES } from '../password-limit';

/** A password, hidden until its eye is pressed. White space never gets in, pasted or typed. */
export function PasswordInput({
  onChangeText,
  maxLength = PASSWORD_MAX_BYTES,
  ...field
}: Omit<TextFieldProps, 'secureTextEntry' | 'trailing' | 'multiline'>) {
  const { t } = useFirstTexts('common');
  // Starts hidden on each mount; the button's icon and label name what a press will do, not the
  // present state.
  const [shown, setShown] = useState(false);
  // The order of props matters: `maxLength`, `onChangeText` and `secureTextEntry` follow the
  // spread, so the caller's props cannot undo them. A pasted "ab cd" is reported as "abcd".
  return (
    <TextField
      autoCapitalize="none"
      autoCorrect={false}
      spellCheck={false}
      {...field}
      maxLength={maxLength}
      onChangeText={(text) => onChangeText?.(text.replace(/\s/g, ''))}
      secureTextEntry={!shown}
      trailing={
        <IconButton
          icon={shown ? 'eye-off-outline' : 'eye-outline'}
          label={t(shown ? 'hidePassword' : 'showPassword')}
          size={iconSize.md}
          color="textSecondary"
          onPress={() => setShown(!shown)}
        />
      }
    />
  );
}
