import { z } from 'zod';
import { atLeast, atMost } from '../../core/text-length.ts';
import { NAME_CHARS_PATTERN, NAME_INVALID_CHARS_MESSAGE } from '../../ui/name-rule.ts';

export const handleSchema = z
  .string()
  .toLowerCase()
  .regex(
    /^[a-z0-9_.]{3,30}$/,
    'ERR-IDENTITY-010: identifiant invalide (3 à 30 caractères, minuscules/chiffres/._)',
  )
  .regex(
    /[a-z]/,
    'ERR-IDENTITY-048: l’identifiant doit contenir au moins une lettre (pas uniquement des chiffres)',
  );

export const displayNameSchema = z
  .string()
  .trim()
  .refine(atLeast(2), "ERR-IDENTITY-011: nom d'affichage trop court")
  .refine(atMost(50), "ERR-IDENTITY-012: nom d'affichage trop long")
  .regex(
    NAME_CHARS_PATTERN,
    `ERR-IDENTITY-040: nom d'affichage invalide (${NAME_INVALID_CHARS_MESSAGE})`,
  );

export const citySchema = z
  .string()
  .trim()
  .refine(atLeast(2), 'ERR-IDENTITY-013: ville trop courte')
  .refine(atMost(100), 'ERR-IDENTITY-014: ville trop longue')
  .regex(
    /^[\p{L}\p{M} '-]+$/u,
    'ERR-IDENTITY-015: ville invalide (lettres, espaces, apostrophes et tirets uniquement)',
  );

export const stripDisallowedCityChars = (text: string) => text.replace(/[^\p{L}\p{M} '-]/gu, '');

export const bioSchema = z
  .string()
  .trim()
  .refine(atMost(255), 'ERR-IDENTITY-016: bio trop longue (255 caractères maximum)');

export const genderSchema = z.enum(
  ['MALE', 'FEMALE'],
  'ERR-IDENTITY-017: choisis ton genre pour continuer',
);

export const followCodeSchema = z
  .string()
  .trim()
  .toUpperCase()
  .regex(
    /^[A-Z0-9]{6}$/,
    'ERR-IDENTITY-021: code follow invalide (6 caractères, lettres et chiffres)',
  );

export const completeOnboardingProfileSchema = z.object({
  handle: handleSchema,
  displayName: displayNameSchema,
  gender: genderSchema,
});
