import i18n from 'i18next';
import type { ZodType } from 'zod';
import { FormError } from '#/core/errors';
import {
  ingredientCommonNameSchema,
  ingredientInciNameSchema,
  ingredientReasonSchema,
} from '#/features/catalog/product-schema';

export type RiskLevel = 'RED' | 'ORANGE';

/** What is typed of an ingredient. */
export interface IngredientTexts {
  inciName: string;
  /** Between commas. */
  commonNames: string;
  description: string;
}

export interface IngredientEntry {
  inciName: string;
  commonNames: string[];
  description: string;
}

/** Staff read the rule's own words, with the code that they can name to others. */
function checkedAsWorded(rule: ZodType<string>, text: string): string {
  const { data, error } = rule.safeParse(text);
  if (data === undefined) throw new FormError(error?.issues[0]?.message);
  return data;
}

/** An ingredient as it is sent; a `FormError` for the first text that has to be corrected. */
export function readIngredient({
  inciName,
  commonNames,
  description,
}: IngredientTexts): IngredientEntry {
  const entry = {
    inciName: checkedAsWorded(ingredientInciNameSchema, inciName),
    commonNames: commonNames
      .split(',')
      .filter((name) => name.trim())
      .map((name) => checkedAsWorded(ingredientCommonNameSchema, name)),
    description: description.trim(),
  };
  if (!entry.description) {
    throw new FormError(i18n.t('admin:pendingIngredients.catalogTab.descriptionRequired'));
  }
  return entry;
}

export function readReason(text: string): string {
  const { data } = ingredientReasonSchema.safeParse(text);
  if (!data) throw new FormError(i18n.t('admin:pendingIngredients.reasonRequired'));
  return data;
}
