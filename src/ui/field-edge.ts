import { type Ref, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react';
import type { TextInput, TextInputProps, TextStyle } from 'react-native';
import { fitField } from '#/platform/fit-field';
import { useColors } from './theme';

/** Browsers keep a text field's height unless told to fit it to the text. */
export const followsText = { fieldSizing: 'content' } as TextStyle;

/** The same for browsers that don't know this style yet. Gives the field's own `ref`, in place of its owner's. */
export function useFittedField(ref: Ref<TextInput> | undefined) {
  const field = useRef<TextInput>(null);
  useImperativeHandle(ref, () => field.current!, []);
  useLayoutEffect(() => fitField(field.current));
  return field;
}

/** Browsers cut a long placeholder off in the middle of a letter unless told otherwise. */
export const endsInDots = { textOverflow: 'ellipsis' } as TextStyle;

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
