import { AsYouType, getExampleNumber, parsePhoneNumberFromString } from 'libphonenumber-js/min';
import examples from 'libphonenumber-js/mobile/examples';
import { type CountryCode, SUPPORTED_COUNTRIES, type SupportedCountry } from './countries.ts';

/** What a person typed, as the international number that is stored; null when it is none. */
export function toE164Phone(typed: string, iso2: CountryCode): string | null {
  const phone = parsePhoneNumberFromString(typed, iso2);
  return phone?.isValid() ? phone.number : null;
}

/** The parts of a stored number that a phone field shows; null for a country that is not offered. */
export function splitE164Phone(
  stored: string,
): { nationalNumber: string; country: SupportedCountry } | null {
  const phone = parsePhoneNumberFromString(stored);
  if (!phone?.isValid()) return null;
  const country = SUPPORTED_COUNTRIES.find(({ iso2 }) => iso2 === phone.country);
  return country ? { nationalNumber: phone.formatNational(), country } : null;
}

/** The authentication service returns phone numbers without their "+". */
export function normalizeAuthPhone(phone: string | null | undefined): string | null {
  if (!phone) return null;
  return phone.startsWith('+') ? phone : `+${phone}`;
}

/**
 * The number after an edit. Formatting it moves the caret to its end, so a correction in the middle
 * stays as it was typed.
 */
export function formatPhoneEdit(before: string, typed: string, iso2: CountryCode): string {
  const isAtEnd = typed.startsWith(before) || before.startsWith(typed);
  return isAtEnd ? formatNationalPhoneInput(typed, iso2) : typed;
}

/**
 * The number as it looks while it is being typed. What was pasted may have something before its "+", of which
 * the library would make an empty text.
 */
export const formatNationalPhoneInput = (typed: string, iso2: CountryCode): string =>
  new AsYouType(iso2).input(typed.replace(/^\P{Nd}*(?=\+)/u, ''));

export const getPhoneNumberPlaceholder = (iso2: CountryCode): string =>
  getExampleNumber(iso2, examples)?.formatNational() ?? '';

export const isE164Phone = (text: string): boolean =>
  parsePhoneNumberFromString(text)?.isValid() ?? false;
