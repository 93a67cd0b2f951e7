import { describe, expect, it } from 'vitest';
import * as account from './account-rules';
import { SUPPORTED_COUNTRIES } from './countries';
import {
  formatNationalPhoneInput,
  formatPhoneEdit,
  getPhoneNumberPlaceholder,
  normalizeAuthPhone,
  splitE164Phone,
  toE164Phone,
} from './phone';
import * as profile from './profile-rules';

const rules = { ...account, ...profile };
type SchemaName = Extract<keyof typeof rules, `${string}Schema`>;

/** The cleaned value, or the numbers of the rules that failed, in order. */
function check(schema: SchemaName, value: unknown) {
  const result = rules[schema].safeParse(value);
  if (result.success) return result.data;
  return result.error.issues.map(({ message }) => message.match(/^ERR-[A-Z]+-(\d+): /)?.[1]);
}

describe('account rules', () => {
  const thisYear = new Date().getFullYear();

  it.each<[SchemaName, unknown, unknown]>([
    ['passwordSchema', 'abcdefghi1', 'abcdefghi1'],
    ['passwordSchema', 'abcdefgh1', ['004']],
    ['passwordSchema', '', ['004', '008', '009']],
    ['passwordSchema', `${'é'.repeat(35)}12`, `${'é'.repeat(35)}12`],
    ['passwordSchema', `${'é'.repeat(36)}1`, ['007']],
    ['passwordSchema', `${'😀'.repeat(4)}a1`, `${'😀'.repeat(4)}a1`],
    ['passwordSchema', 'mot-de-passe', ['009']],
    ['passwordSchema', 'motdepasse٣', ['009']],
    ['passwordSchema', 'كلمةالمرور7', 'كلمةالمرور7'],
    ['emailSchema', 'awa+beaute@example.com', 'awa+beaute@example.com'],
    ['newAccountEmailSchema', 'awa+beaute@example.com', ['006']],
    ['newAccountEmailSchema', 'awa@example.com', 'awa@example.com'],
    ['emailSchema', 'awa@example', ['002']],
    ['birthYearSchema', thisYear - 18, thisYear - 18],
    ['birthYearSchema', thisYear - 17, ['003']],
    ['phoneSchema', '+242061234567', '+242061234567'],
    ['phoneSchema', '061234567', ['001']],
    ['accountIdentifierSchema', {}, ['005']],
    ['signupSchema', { birthYear: 1990, termsAccepted: false }, ['006']],
    ['signupSchema', { birthYear: 1990 }, ['006']],
  ])('%s of %o gives %o', (schema, value, expected) => {
    expect(check(schema, value)).toEqual(expected);
  });
});

describe('profile rules', () => {
  it.each<[SchemaName, unknown, unknown]>([
    ['handleSchema', 'Ab_1', 'ab_1'],
    ['handleSchema', '123456', ['048']],
    ['handleSchema', 'ab', ['010']],
    ['handleSchema', '__', ['010', '048']],
    ['handleSchema', ' awa', ['010']],
    ['displayNameSchema', ' Awa D’Almeida ', 'Awa D’Almeida'],
    ['displayNameSchema', ' a ', ['011']],
    ['displayNameSchema', 'a'.repeat(51), ['012']],
    ['displayNameSchema', '...', ['040']],
    ['citySchema', "N'Djamena", "N'Djamena"],
    ['citySchema', 'Pointe-Noire', 'Pointe-Noire'],
    ['citySchema', 'N’Djamena', ['015']],
    ['citySchema', 'Paris 12', ['015']],
    ['bioSchema', '', ''],
    ['bioSchema', 'a'.repeat(256), ['016']],
    ['genderSchema', undefined, ['017']],
    ['followCodeSchema', ' ab12cd ', 'AB12CD'],
    ['followCodeSchema', 'ab12c', ['021']],
    ['followCodeSchema', 'éb12cd', ['021']],
    [
      'completeOnboardingProfileSchema',
      { handle: 'a', displayName: '' },
      ['010', '011', '040', '017'],
    ],
  ])('%s of %o gives %o', (schema, value, expected) => {
    expect(check(schema, value)).toEqual(expected);
  });
});

describe('phone numbers', () => {
  it('turns what is typed into an international number', () => {
    expect(toE164Phone('06 123 4567', 'CG')).toBe('+242061234567');
    expect(toE164Phone('+225 07 01 23 45 67', 'CG')).toBe('+2250701234567');
    expect(toE164Phone('12', 'CG')).toBeNull();
    expect(toE164Phone('', 'CG')).toBeNull();
  });

  it('splits a stored number, but not one of a country that is not offered', () => {
    expect(splitE164Phone('+242061234567')).toEqual({
      nationalNumber: '06 123 4567',
      country: SUPPORTED_COUNTRIES[0],
    });
    expect(splitE164Phone('+33612345678')).toBeNull();
    expect(splitE164Phone('')).toBeNull();
  });

  it('shows an example for every country, which is itself a number of that country', () => {
    for (const { iso2, callingCode } of SUPPORTED_COUNTRIES) {
      const typed = formatNationalPhoneInput(getPhoneNumberPlaceholder(iso2), iso2);
      expect(toE164Phone(typed, iso2), iso2).toMatch(new RegExp(`^\\+${callingCode}\\d+$`));
      expect(typed.length, iso2).toBeLessThanOrEqual(20);
    }
  });

  it('compares with the number that the authentication service returns', () => {
    expect(normalizeAuthPhone('242061234567')).toBe('+242061234567');
    expect(normalizeAuthPhone('+242061234567')).toBe('+242061234567');
    expect(normalizeAuthPhone('')).toBeNull();
  });
});

it.each([
  ['06 12', '06 123', '06 123'],
  ['06 123 4', '06 124 4', '06 124 4'],
  ['06 123 4567', '06 23 4567', '06 23 4567'],
  ['', '061234567', '06 123 4567'],
  // Pasted.
  ['', ' +242 06 612 34 56', '+242 06 612 3456'],
  ['', '(+242) 06 612 34 56', '+242 06 612 3456'],
])('a phone field with %o, typed into %o, shows %o', (before, typed, shown) => {
  expect(formatPhoneEdit(before, typed, 'CG')).toBe(shown);
});
