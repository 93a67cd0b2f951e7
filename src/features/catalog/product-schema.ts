/*
 * Builds the zod schemas for products, ranges and the texts about ingredients. Small builders hold
 * the shared rules and take error codes as arguments, so a product and a range report the same
 * fault under different codes. Free text is trimmed before it is measured, and parsing returns the
 * trimmed value. The option lists are exported again, so words and rules can be imported from one
 * place.
 */
import { z } from 'zod';
import { atLeast, atMost } from '../../core/text-length.ts';
import { NAME_CHARS_PATTERN, NAME_INVALID_CHARS_MESSAGE } from '../../ui/name-rule.ts';
import {
  MAX_PRODUCT_CATEGORIES,
  PRODUCT_AGE_GROUPS,
  PRODUCT_SKIN_TYPES,
} from './product-options.ts';

export * from './product-options.ts';

/**
 * An empty text passes; where words are required, `atLeast(1)` is added by the user of this
 * builder.
 */
const text = (longest: number) =>
  z.string().trim().refine(atMost(longest), `texte trop long (${longest} caractères maximum)`);

/**
 * The codes stand for too short, too long and forbidden characters, in the order of the checks. A
 * lone `#` therefore reports its length first.
 */
const name = (what: string, [short, long, characters]: [string, string, string]) =>
  z
    .string()
    .trim()
    .refine(atLeast(2), `ERR-BEAUTY-${short}: nom de ${what} trop court`)
    .refine(atMost(150), `ERR-BEAUTY-${long}: nom de ${what} trop long`)
    .regex(
      NAME_CHARS_PATTERN,
      `ERR-BEAUTY-${characters}: nom de ${what} invalide (${NAME_INVALID_CHARS_MESSAGE})`,
    );

/**
 * An empty brand is let through before the pattern is tried, so a cleared field is as good as
 * none.
 */
const brand = (code: string) =>
  text(100)
    .refine(
      (value) => value === '' || NAME_CHARS_PATTERN.test(value),
      `ERR-BEAUTY-${code}: marque invalide (${NAME_INVALID_CHARS_MESSAGE})`,
    )
    .optional();

/**
 * Only the upper limit is set here, because the lower one differs: a product needs a category, a
 * range may do without.
 */
const categories = (code: string) =>
  z
    .array(text(60).refine(atLeast(1), 'précise la catégorie'))
    .max(
      MAX_PRODUCT_CATEGORIES,
      `ERR-BEAUTY-${code}: ${MAX_PRODUCT_CATEGORIES} catégories maximum`,
    );

/**
 * A repeated word is not refused, but it counts towards the limit.
 */
const skinTypes = z.array(z.enum(PRODUCT_SKIN_TYPES)).max(PRODUCT_SKIN_TYPES.length).optional();
const ageGroups = z.array(z.enum(PRODUCT_AGE_GROUPS)).max(PRODUCT_AGE_GROUPS.length).optional();

/** Whole FCFA. */
export const productPriceAmountSchema = z
  .number()
  .refine(Number.isInteger, 'ERR-BEAUTY-005: le prix doit être un nombre entier (pas de centimes)')
  .min(0, 'ERR-BEAUTY-006: le prix ne peut pas être négatif')
  .max(999_999_999, 'ERR-BEAUTY-007: prix trop élevé');

/**
 * The last rule compares two fields, so it sits on the whole object, and `path` ties its issue to
 * the former price. That price must be strictly higher: 5000 over 4000 passes, 500 over 500 fails,
 * and so does a former price without a current one.
 */
export const createProductSchema = z
  .object({
    pageId: z.uuid(),
    name: name('produit', ['001', '002', '040']),
    brand: brand('041'),
    categories: categories('017').min(1, 'ERR-BEAUTY-016: au moins une catégorie requise'),
    skinTypes,
    ageGroups,
    quantity: text(60).optional(),
    inStock: z.boolean().optional(),
    stockQuantity: z
      .number()
      .refine(Number.isInteger, 'ERR-BEAUTY-024: la quantité en stock doit être un nombre entier')
      .min(0, 'ERR-BEAUTY-025: la quantité en stock ne peut pas être négative')
      .optional(),
    howToUse: text(2000).optional(),
    priceAmount: productPriceAmountSchema.optional(),
    compareAtPriceAmount: productPriceAmountSchema.optional(),
    description: text(5000).optional(),
  })
  .refine(
    ({ priceAmount, compareAtPriceAmount }) =>
      compareAtPriceAmount === undefined ||
      (priceAmount !== undefined && compareAtPriceAmount > priceAmount),
    {
      path: ['compareAtPriceAmount'],
      message: 'ERR-BEAUTY-008: le prix barré doit être supérieur au prix actuel',
    },
  );

export const createProductRangeSchema = z.object({
  pageId: z.uuid(),
  name: name('gamme', ['018', '019', '042']),
  productIds: z.array(z.uuid()).min(1, 'ERR-BEAUTY-021: sélectionne au moins un produit'),
  brand: brand('046'),
  categories: categories('047').optional(),
  skinTypes,
  ageGroups,
  description: text(5000).optional(),
});

/**
 * One character is enough and no pattern applies, unlike the two ingredient names below.
 */
export const suggestedIngredientNameSchema = z
  .string()
  .trim()
  .refine(atLeast(1), "ERR-BEAUTY-014: nom d'ingrédient requis")
  .refine(atMost(100), "ERR-BEAUTY-015: nom d'ingrédient trop long (100 caractères maximum)");

/**
 * Too short and too long share code 051, so only the wording tells them apart.
 */
export const ingredientInciNameSchema = z
  .string()
  .trim()
  .refine(atLeast(2), 'ERR-BEAUTY-051: nom INCI requis')
  .refine(atMost(150), 'ERR-BEAUTY-051: nom INCI trop long (150 caractères maximum)')
  .regex(NAME_CHARS_PATTERN, `ERR-BEAUTY-052: nom INCI invalide (${NAME_INVALID_CHARS_MESSAGE})`);

export const ingredientCommonNameSchema = text(100)
  .refine(atLeast(1), 'nom commercial requis')
  .regex(
    NAME_CHARS_PATTERN,
    `ERR-BEAUTY-053: nom commercial invalide (${NAME_INVALID_CHARS_MESSAGE})`,
  );

/**
 * May be empty; only its length is limited.
 */
export const ingredientReasonSchema = text(1000);
