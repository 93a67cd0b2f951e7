import { z } from 'zod';
import { atLeast } from '../../core/text-length.ts';
import { PASSWORD_MAX_BYTES, utf8ByteLength } from './password-limit.ts';
import { isE164Phone } from './phone.ts';

const MINIMUM_AGE = 18;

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
