/*
 * Translates between a product as stored and the form that edits it, where amounts are texts and
 * blank means none. `productFormOf` opens a row, and `readProduct` checks a form and gives either
 * columns or the first thing that is wrong. The two must stay inverse to each other, so that a
 * product saved without edits doesn't change. Preview and reading resolve the promotion through
 * the same `promoOf`, so the price shown is the one that is stored.
 */
import type { z } from 'zod';
import type { Row } from '../../../core/database.gen.ts';
import {
  describeStoredPromo,
  type PromoMode,
  type PromoRefusal,
  promoPercent,
  resolveProductPromo,
} from '../product-promo.ts';
import { createProductSchema } from '../product-schema.ts';
import { type Described, describedBy, NOTHING_DESCRIBED, storedCategories } from './described.ts';

/** A product as its editor holds it: amounts are texts of digits. */
export interface ProductForm extends Described {
  quantity: string;
  howToUse: string;
  inStock: boolean;
  stock: string;
  price: string;
  isPromo: boolean;
  promoMode: PromoMode;
  barred: string;
  percent: string;
}

/**
 * Its arrays are shared by the forms spread from it, so an edit has to put a new array in place
 * and never push into one.
 */
export const EMPTY_PRODUCT: ProductForm = {
  ...NOTHING_DESCRIBED,
  quantity: '',
  howToUse: '',
  inStock: true,
  stock: '',
  price: '',
  isPromo: false,
  promoMode: 'PERCENT',
  barred: '',
  percent: '',
};

/** Every column of a product but those that the editor doesn't write: a new one is asked for all the way. */
export type ProductColumns = Omit<
  Row<'products'>,
  | 'id'
  | 'page_id'
  | 'price_currency'
  | 'safety_status'
  | 'rating_avg'
  | 'rating_count'
  | 'created_at'
  | 'deleted_at'
  | 'name_normalized'
  | 'brand_normalized'
>;

/**
 * Null becomes '' and 0 becomes '0', which keeps a price of zero apart from no price.
 */
const digits = (value: number | null) => value?.toString() ?? '';

export function productFormOf(row: ProductColumns): ProductForm {
  const { price_amount: price, compare_at_price_amount: before } = row;
  const form: ProductForm = {
    ...EMPTY_PRODUCT,
    ...describedBy(row),
    quantity: row.quantity ?? '',
    howToUse: row.how_to_use ?? '',
    inStock: row.in_stock,
    stock: digits(row.stock_quantity),
    price: digits(price),
  };
  // A promotion takes both amounts; a price alone is an ordinary one.
  if (price === null || before === null) return form;
  const promo = describeStoredPromo(price, before);
  // For a percentage the form holds the price before: 850 and 1000 open as '1000' with '15'.
  // Otherwise the stored price stays and the higher one goes to `barred`: 999 and 1500 open as
  // '999' and '1500'.
  return promo.mode === 'PERCENT'
    ? { ...form, isPromo: true, price: digits(before), percent: digits(promo.percent) }
    : { ...form, isPromo: true, promoMode: 'BARRED', barred: digits(before) };
}

/**
 * `Number('')` is 0, so without the test a blank price would be stored as zero.
 */
const amount = (text: string) => (text.trim() === '' ? undefined : Number(text));

const promoOf = (form: ProductForm) =>
  resolveProductPromo({
    enabled: form.isPromo,
    mode: form.promoMode,
    enteredPrice: amount(form.price),
    barredText: form.barred,
    percentText: form.percent,
  });

/** What buyers will see of the promotion; null while there is none, or it is not complete. */
export function promoPreview(form: ProductForm) {
  const promo = promoOf(form);
  // A result can be ok without any promotion; `compareAt` is null then.
  if (!promo.ok || promo.price === undefined || promo.compareAt === null) return null;
  const { price, compareAt } = promo;
  // Worked out from the two amounts and not from the typed text, so a barred price gets a
  // percentage too.
  return { price, compareAt, percent: promoPercent(price, compareAt) };
}

type ReadProduct =
  | { columns: ProductColumns }
  | { promoRefusal: PromoRefusal }
  /** The coded message of the first rule that is broken. */
  | { message: string };

export function readProduct(form: ProductForm, pageId: string): ReadProduct {
  // Comes first because the schema is given the resolved prices, not the typed ones.
  const promo = promoOf(form);
  if (!promo.ok) return { promoRefusal: promo.reason };
  // The `satisfies` at the end makes the compiler complain when the schema gains a field that
  // isn't passed here.
  const checked = createProductSchema.safeParse({
    pageId,
    name: form.name,
    brand: form.brand,
    categories: storedCategories(form),
    skinTypes: form.skinTypes,
    ageGroups: form.ageGroups,
    quantity: form.quantity,
    inStock: form.inStock,
    stockQuantity: form.inStock ? amount(form.stock) : undefined,
    howToUse: form.howToUse,
    priceAmount: promo.price,
    compareAtPriceAmount: promo.compareAt ?? undefined,
    description: form.description,
  } satisfies Record<keyof z.output<typeof createProductSchema>, unknown>);
  if (!checked.success) return { message: checked.error.issues[0]?.message ?? '' };
  const product = checked.data;
  // Texts use `||` to turn blank into null, amounts use `??` so that 0 survives.
  return {
    columns: {
      name: product.name,
      brand: product.brand || null,
      categories: product.categories,
      skin_types: product.skinTypes ?? [],
      age_groups: product.ageGroups ?? [],
      quantity: product.quantity || null,
      how_to_use: product.howToUse || null,
      in_stock: form.inStock,
      stock_quantity: product.stockQuantity ?? null,
      price_amount: product.priceAmount ?? null,
      compare_at_price_amount: product.compareAtPriceAmount ?? null,
      description: product.description || null,
    },
  };
}
