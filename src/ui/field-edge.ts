import { useState } from 'react';
import type { TextInputProps } from 'react-native';
import { useColors } from './theme';

/** The edge of a text field: it shows where the keyboard writes, and what has to be corrected. */
export function useFieldEdge(
  { onFocus, onBlur }: Pick<TextInputProps, 'onFocus' | 'onBlur'>,
  invalid = false,
) {
  const colors = useColors();
  const [focused, setFocused] = useState(false);
  const handlers: Pick<TextInputProps, 'onFocus' | 'onBlur'> = {
    onFocus: (event) => {
      setFocused(true);
      onFocus?.(event);
    },
    onBlur: (event) => {
      setFocused(false);
      onBlur?.(event);
    },
  };
  const role = invalid ? 'danger' : focused ? 'primary' : 'border';
  return { borderColor: colors[role], handlers };
}
