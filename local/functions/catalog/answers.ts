import type { AiQuestion } from '../../../supabase/functions/_shared/ai/model.ts';
import { PAGES, PRODUCTS } from '../../../supabase/seed/pages.ts';
import { recognisePhoto } from '../scanner/recognise.ts';

/** Photos of the demo that show several products. */
const CROWDED = ['rouges', 'vernis'];

/** Knows the demo's products, and sees none on any other photo. */
async function list(question: AiQuestion) {
  const photo = await recognisePhoto(
    question,
    PRODUCTS.map((product) => product.photo),
  );
  const product = PRODUCTS.find((known) => known.photo === photo);
  const nothing = {
    ...{ name: '', brand: '', customCategory: '', quantity: '', description: '', howToUse: '' },
    ...{ categories: [], skinTypes: [], ageGroups: [], howToUseSource: 'GENERAL' },
  };
  if (!product) return { ...nothing, subject: 'NO_PRODUCT' };
  if (CROWDED.includes(product.photo)) return { ...nothing, subject: 'SEVERAL_PRODUCTS' };
  const { name, categories, skinTypes, quantity, description, howToUse } = product;
  return {
    ...nothing,
    ...{ subject: 'ONE_PRODUCT', name, categories, skinTypes, quantity, description, howToUse },
    brand: PAGES.find(({ key }) => key === product.page)?.name ?? '',
  };
}

export const CATALOG_ANSWERS = { product_listing: list };
