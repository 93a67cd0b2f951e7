/*
 * Checks the way from form to columns and back, with the real schema and promotion rules and
 * nothing mocked.
 */
import { expect, it } from 'vitest';
import {
  EMPTY_PRODUCT,
  type ProductForm,
  productFormOf,
  promoPreview,
  readProduct,
} from './product-form';

const pageId = crypto.randomUUID();
/**
 * Starts from the least that is accepted, a name and one category, so a test names only what it is
 * about. The overrides come last and win.
 */
const read = (form: Partial<ProductForm>) =>
  readProduct({ ...EMPTY_PRODUCT, name: 'Savon noir', categories: ['SAVON'], ...form }, pageId);
const columnsOf = (form: Partial<ProductForm>) => {
  const product = read(form);
  // Narrows the type, and puts the refusal into the error so that a failing test shows its reason.
  if (!('columns' in product)) throw new Error(JSON.stringify(product));
  return product.columns;
};

it('stores blank fields as none, and a count only while in stock', () => {
  expect(columnsOf({ brand: ' ', stock: '12', inStock: false })).toMatchObject({
    name: 'Savon noir',
    brand: null,
    in_stock: false,
    stock_quantity: null,
    price_amount: null,
  });
  // Zero is a price of its own and must not end up as null like the blank one above.
  expect(columnsOf({ price: '0', stock: '12' })).toMatchObject({
    price_amount: 0,
    stock_quantity: 12,
  });
});

it('opens what it stored as it was entered, whichever way the promotion was', () => {
  const promo = { isPromo: true, price: '1000', percent: '15' } as const;
  const columns = columnsOf(promo);
  // 1000 less 15 % is 850: the reduced price is stored as the price, the entered one beside it.
  expect([columns.price_amount, columns.compare_at_price_amount]).toEqual([850, 1000]);
  expect(productFormOf(columns)).toMatchObject({ ...promo, promoMode: 'PERCENT' });
  // 501 off 1500 is 33.4 %, no whole percentage, and the form must come back with both amounts as
  // typed.
  const barred = { isPromo: true, promoMode: 'BARRED', price: '999', barred: '1500' } as const;
  expect(productFormOf(columnsOf(barred))).toMatchObject(barred);
});

it('keeps a free category in the place of "Autre"', () => {
  const form = { categories: ['AUTRE', 'SAVON'], customCategory: ' Maquillage ' };
  const columns = columnsOf(form);
  expect(columns.categories).toEqual(['Maquillage', 'SAVON']);
  expect(productFormOf(columns)).toMatchObject({ ...form, customCategory: 'Maquillage' });
  expect(read({ ...form, customCategory: ' ' })).toEqual({ message: 'précise la catégorie' });
});

it('says what is wrong first with the promotion, then with the rest', () => {
  // Both the name and the promotion are wrong here; the promotion is resolved before the schema
  // runs, so its refusal wins.
  expect(read({ name: 'a', isPromo: true })).toEqual({ promoRefusal: 'PRICE_REQUIRED' });
  expect(read({ name: 'a' })).toEqual({ message: 'ERR-BEAUTY-001: nom de produit trop court' });
});

it('previews the price once the promotion is complete', () => {
  const form = { ...EMPTY_PRODUCT, isPromo: true, price: '1000' };
  // The percentage is still blank.
  expect(promoPreview(form)).toBeNull();
  expect(promoPreview({ ...form, percent: '15' })).toEqual({
    price: 850,
    compareAt: 1000,
    percent: 15,
  });
});
