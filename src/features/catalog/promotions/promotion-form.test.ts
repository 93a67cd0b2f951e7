import { expect, it } from 'vitest';
import { EMPTY_PROMOTION, type Promotion, promotionFormOf, readPromotion } from './promotion-form';

const STORED: Promotion = {
  id: crypto.randomUUID(),
  code: 'SOLDE5',
  discount_type: 'PERCENTAGE',
  discount_value: 10,
  scope: 'ALL_PRODUCTS',
  product_id: null,
  product_name: null,
  starts_at: '2025-03-10T08:30:00.000Z',
  expires_at: null,
  active: true,
  status: 'EXPIRED',
};
const typed = { ...EMPTY_PROMOTION, code: ' ab12 ', value: '007' };
const product = { id: crypto.randomUUID(), name: 'Savon' };

it.each([
  [{}, { p_code: 'AB12', p_discount_value: 7, p_starts_at: null, p_expires_at: null }],
  [{ product }, { p_product_id: null }],
  [{ product, scope: 'PRODUCT' }, { p_product_id: product.id }],
  [{ discountType: 'FIXED_AMOUNT', value: '500' }, { p_discount_value: 500 }],
] as const)('reads %j', (values, params) => {
  expect(readPromotion({ ...typed, ...values }, null).params).toMatchObject(params);
});

it.each([
  [{ code: 'AB' }, expect.objectContaining({ message: expect.stringContaining('ERR-PROMO-001') })],
  [{ value: '' }, { key: 'valueError' }],
  [{ value: '000' }, { key: 'valueError' }],
  [{ value: '101' }, { key: 'valueError' }],
  [{ scope: 'PRODUCT' }, { key: 'productRequiredError' }],
] as const)('refuses %j', (values, problem) => {
  expect(readPromotion({ ...typed, ...values }, null).problem).toEqual(problem);
});

it('runs from the first minute of a new first day to the last one of the last day', () => {
  const dates = { start: '2025-03-10', end: '2025-03-12' };
  const { params } = readPromotion({ ...typed, dates }, null);
  expect(params?.p_starts_at).toBe(new Date('2025-03-10T00:00:00').toISOString());
  expect(params?.p_expires_at).toBe(new Date('2025-03-12T23:59:59.999').toISOString());
});

it.each(['2025-03-13T00:00:00', '2025-03-12T23:59:59.999'])(
  'shows 12 March as the last day of what ends at %s, and keeps the moment',
  (end) => {
    const stored = { ...STORED, expires_at: new Date(end).toISOString() };
    const form = promotionFormOf(stored);
    expect(form.dates.end).toBe('2025-03-12');
    expect(readPromotion(form, stored).params).toMatchObject({
      p_starts_at: stored.starts_at,
      p_expires_at: stored.expires_at,
      p_active: true,
    });
  },
);
