import { z } from 'zod';
import { atLeast } from '../../core/text-length.ts';
import { isE164Phone } from './phone.ts';

/** Longer passwords are cut by the hashing of the authentication service. */
export const PASSWORD_MAX_BYTES = 72;
const MINIMUM_AGE = 18;

export function utf8ByteLength(text: string): number {
  let bytes = 0;
  for (const character of text) {
    const code = character.codePointAt(0)!;
    bytes += code < 0x80 ? 1 : code < 0x800 ? 2 : code < 0x10000 ? 3 : 4;
  }
  return bytes;
}

export const phoneSchema = z
  .string()
  .refine(isE164Phone, 'ERR-IDENTITY-001: numéro de téléphone invalide (format E.164 attendu)');

export const emailSchema = z.email('ERR-IDENTITY-002: adresse e-mail invalide');

export const newAccountEmailSchema = emailSchema.refine(
  (email) => !email.split('@', 1)[0]!.includes('+'),
  'ERR-SIGNUP-006: les adresses avec « + » ne sont pas acceptées',
);

export const birthYearSchema = z
  .int()
  .refine(
    (year) => year <= new Date().getFullYear() - MINIMUM_AGE,
    'ERR-IDENTITY-003: âge minimum 18 ans (RULE-003)',
  );

export const passwordSchema = z
  .string()
  .refine(
    atLeast(10),
    'ERR-IDENTITY-004: le mot de passe doit contenir au moins 10 caractères (RULE-007)',
  )
  .refine(
    (password) => utf8ByteLength(password) <= PASSWORD_MAX_BYTES,
    'ERR-IDENTITY-007: le mot de passe dépasse 72 octets',
  )
  .regex(/\p{L}/u, 'ERR-IDENTITY-008: le mot de passe doit contenir au moins une lettre')
  .regex(/[0-9]/, 'ERR-IDENTITY-009: le mot de passe doit contenir au moins un chiffre');

export const accountIdentifierSchema = z
  .object({ phone: phoneSchema.optional(), email: emailSchema.optional() })
  .refine(
    ({ phone, email }) => Boolean(phone || email),
    'ERR-IDENTITY-005: téléphone ou e-mail requis (RULE-001)',
  );

export const signupSchema = z.object({
  phone: phoneSchema.optional(),
  email: newAccountEmailSchema.optional(),
  password: passwordSchema.optional(),
  birthYear: birthYearSchema,
  termsAccepted: z.literal(true, 'ERR-IDENTITY-006: les conditions doivent être acceptées'),
});
