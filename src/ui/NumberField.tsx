/*
 * Wraps `TextField` with a number keypad and an optional unit, and filters what is typed before
 * the caller hears of it.
 */
import { StyleSheet } from 'react-native';
import { TextField, type TextFieldProps } from './TextField';
import { Txt } from './Txt';

/** A field that takes digits alone. */
export function NumberField({
  maxDigits,
  unit,
  onChangeText,
  ...field
}: TextFieldProps & { maxDigits: number; unit?: string; onChangeText: (text: string) => void }) {
  // Other characters go before the cut, so they don't use up digits: with a `maxDigits` of 3,
  // "1a2-34" becomes "123". `field` is spread before `onChangeText`, so it can replace the
  // keyboard or `trailing`, but not this filter.
  return (
    <TextField
      keyboardType="number-pad"
      inputMode="numeric"
      trailing={
        unit && (
          <Txt color="textSecondary" style={styles.unit}>
            {unit}
          </Txt>
        )
      }
      {...field}
      onChangeText={(text) => onChangeText(text.replace(/\D/g, '').slice(0, maxDigits))}
    />
  );
}

const styles = StyleSheet.create({ unit: { paddingRight: 12 } });
