import { z } from 'zod';
import { atLeast, atMost } from '#/core/text-length';
import { citySchema } from '#/features/auth/profile-rules';
import { NAME_CHARS_PATTERN, NAME_INVALID_CHARS_MESSAGE } from '#/ui/name-rule';
import { PAGE_CATEGORIES } from './page-categories';

const nameRule = (start: string) => `${start} (${NAME_INVALID_CHARS_MESSAGE})`;

/** A text that may be left out; an empty one is left out, too. */
const optional = <T extends z.ZodType>(text: T) =>
  z.preprocess((value) => (value === '' ? undefined : value), text.optional());

export const pageHandleSchema = z
  .string()
  .toLowerCase()
  .regex(
    /^[a-z0-9_.]{3,30}$/,
    'ERR-PAGES-001: identifiant de Page invalide (3 à 30 caractères, minuscules/chiffres/._)',
  )
  .regex(
    /[a-z]/,
    'ERR-PAGES-078: l’identifiant doit contenir au moins une lettre (pas uniquement des chiffres)',
  );

export const pageNameSchema = z
  .string()
  .trim()
  .refine(atLeast(2), 'ERR-PAGES-002: nom de Page trop court')
  .refine(atMost(100), 'ERR-PAGES-003: nom de Page trop long')
  .regex(NAME_CHARS_PATTERN, nameRule('ERR-PAGES-036: nom de Page invalide'));

export const pageCategorySchema = z.enum(PAGE_CATEGORIES, 'ERR-PAGES-004: catégorie requise');

const descriptionSchema = z
  .string()
  .refine(atMost(255), 'ERR-PAGES-021: description trop longue (255 caractères maximum)')
  .optional();

export const pageBeautyTagsSchema = z
  .array(
    z
      .string()
      .trim()
      .refine(atLeast(1), 'une préférence beauté ne peut pas être vide')
      .refine(atMost(40), 'une préférence beauté a 40 caractères au plus')
      .regex(NAME_CHARS_PATTERN, nameRule('ERR-PAGES-037: préférence beauté invalide')),
  )
  .max(20, '20 préférences beauté au plus')
  .optional();

const PHONE = /^[0-9+() -]{6,20}$/;
const PHONE_MESSAGE = 'ERR-PAGES-022: numéro de téléphone invalide';
export const pagePhoneSchema = optional(z.string().trim().regex(PHONE, PHONE_MESSAGE));

const emailSchema = optional(
  z
    .string()
    .trim()
    .regex(/^[a-zA-Z0-9._%+-]+@[a-zA-Z0-9.-]+\.[a-zA-Z]{2,}$/, 'ERR-PAGES-008: e-mail invalide'),
);

const streetSchema = optional(
  z
    .string()
    .trim()
    .refine(atMost(200), 'ERR-PAGES-023: adresse trop longue')
    .regex(NAME_CHARS_PATTERN, nameRule('ERR-PAGES-039: adresse invalide')),
);

const countrySchema = z
  .string()
  .trim()
  .refine(atMost(100), 'ERR-PAGES-025: pays trop long')
  .regex(NAME_CHARS_PATTERN, nameRule('ERR-PAGES-038: pays invalide'));

export const pageAddressSchema = z.object({
  street: streetSchema,
  city: optional(citySchema),
  country: optional(countrySchema),
});

/** What a new Page needs. Failures come in the order of the fields. */
export const createPageSchema = z.object({
  handle: pageHandleSchema,
  name: pageNameSchema,
  category: pageCategorySchema,
  description: descriptionSchema,
  address: z.object({
    street: streetSchema,
    city: citySchema,
    country: countrySchema.refine(atLeast(1), 'ERR-PAGES-071: pays requis'),
  }),
  phone: z
    .string()
    .trim()
    .refine(atLeast(1), 'ERR-PAGES-069: numéro de contact requis')
    .regex(PHONE, PHONE_MESSAGE),
  email: emailSchema,
  beautyTags: pageBeautyTagsSchema,
});

export const updatePageSchema = z.object({
  name: pageNameSchema,
  description: descriptionSchema,
  address: pageAddressSchema.optional(),
  phone: pagePhoneSchema,
  email: emailSchema,
  beautyTags: pageBeautyTagsSchema,
});

export const stripDisallowedEmailChars = (text: string) => text.replace(/[^a-zA-Z0-9._%+@-]/g, '');
export const stripDisallowedHandleChars = (text: string) =>
  text.toLowerCase().replace(/[^a-z0-9_.]/g, '');
