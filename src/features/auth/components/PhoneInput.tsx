import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet } from 'react-native';
import { CountryFlag } from '#/ui/CountryFlag';
import { Icon } from '#/ui/Icon';
import { Tap } from '#/ui/Tap';
import { TextField, type TextFieldProps } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { spacing } from '#/ui/tokens';
import type { SupportedCountry } from '../countries';
import { formatNationalPhoneInput, formatPhoneEdit, getPhoneNumberPlaceholder } from '../phone';
import { CountrySheet, withCallingCode } from './CountrySheet';

const MAX_LENGTH = 20;

interface PhoneInputProps
  extends Omit<TextFieldProps, 'value' | 'onChangeText' | 'leading' | 'multiline'> {
  /** As typed; `toE164Phone` turns it into what is sent. */
  value: string;
  onChangeValue: (value: string) => void;
  country: SupportedCountry;
  onChangeCountry: (country: SupportedCountry) => void;
  pickerTitle?: string;
}

/** A phone number with its calling code, formatted as it is typed. */
export function PhoneInput({
  value,
  onChangeValue,
  country,
  onChangeCountry,
  pickerTitle,
  ...field
}: PhoneInputProps) {
  const colors = useColors();
  const { t } = useTranslation('common');
  const [open, setOpen] = useState(false);
  // A number of another country may be stored, which only looking at it must not change.
  const untouched = useRef(value);
  return (
    <>
      <TextField
        placeholder={getPhoneNumberPlaceholder(country.iso2)}
        {...field}
        inputMode="tel"
        autoComplete="tel"
        value={value}
        // Cut only here: what is pasted may be longer than its number.
        onChangeText={(text) =>
          onChangeValue(formatPhoneEdit(value, text, country.iso2).slice(0, MAX_LENGTH))
        }
        onFocus={(event) => {
          field.onFocus?.(event);
          untouched.current = value;
        }}
        onBlur={(event) => {
          field.onBlur?.(event);
          if (value !== untouched.current)
            onChangeValue(formatNationalPhoneInput(value, country.iso2));
        }}
        leading={
          <Tap
            aria-label={withCallingCode(country)}
            aria-expanded={open}
            disabled={field.editable === false}
            onPress={() => setOpen(true)}
            style={[styles.code, { borderColor: colors.border }]}
          >
            <CountryFlag iso2={country.iso2} />
            <Txt>{`+${country.callingCode}`}</Txt>
            <Icon name="chevron-down" size={12} color={colors.textSecondary} />
          </Tap>
        }
      />
      <CountrySheet
        callingCodes
        visible={open}
        title={pickerTitle ?? t('phoneCountryPickerTitle')}
        onPick={(picked) => {
          onChangeCountry(picked);
          onChangeValue(formatNationalPhoneInput(value, picked.iso2));
        }}
        onClose={() => setOpen(false)}
      />
    </>
  );
}

const styles = StyleSheet.create({
  code: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'stretch',
    gap: spacing.sm,
    minHeight: 46,
    paddingHorizontal: 12,
    borderRightWidth: 1,
  },
});
