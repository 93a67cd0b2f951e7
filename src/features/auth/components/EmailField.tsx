/*
 * Presets a `TextField` for email addresses; the caller's props are spread last and can override
 * each preset.
 */
import { TextField, type TextFieldProps } from '#/ui/TextField';

export function EmailField(field: TextFieldProps) {
  return (
    <TextField
      inputMode="email"
      autoComplete="email"
      autoCapitalize="none"
      autoCorrect={false}
      spellCheck={false}
      maxLength={254}
      {...field}
    />
  );
}
