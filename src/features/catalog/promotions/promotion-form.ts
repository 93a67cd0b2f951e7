import { z } from 'zod';
import { type DateRange, dateOfKey, localDateKey, NO_DATES } from '../../../ui/date-range.ts';

export interface Promotion {
  id: string;
  code: string;
  discount_type: 'PERCENTAGE' | 'FIXED_AMOUNT';
  discount_value: number;
  scope: 'ALL_PRODUCTS' | 'PRODUCT';
  product_id: string | null;
  /** Null for all products, and for a deleted one. */
  product_name: string | null;
  starts_at: string | null;
  expires_at: string | null;
  /** Whether the seller has it switched on. `status` says whether it can be used. */
  active: boolean;
  status: 'ACTIVE' | 'DISABLED' | 'SUSPENDED' | 'EXPIRED';
}

export const promoCodeSchema = z
  .string()
  .trim()
  .toUpperCase()
  .regex(
    /^[A-Z0-9]{3,6}$/,
    'ERR-PROMO-001: code promo invalide (3 à 6 caractères, lettres et chiffres uniquement)',
  );

export interface PromotionForm {
  code: string;
  discountType: Promotion['discount_type'];
  /** Digits. */
  value: string;
  scope: Promotion['scope'];
  product: { id: string; name: string } | null;
  dates: DateRange;
  active: boolean;
}

export const EMPTY_PROMOTION: PromotionForm = {
  code: '',
  discountType: 'PERCENTAGE',
  value: '',
  scope: 'ALL_PRODUCTS',
  product: null,
  dates: NO_DATES,
  active: true,
};

/** The last moment of a promotion: one that ends at midnight ends with the day before. */
export const lastValidDay = (expiresAt: string) => new Date(new Date(expiresAt).getTime() - 1);

const startKey = (promotion: Promotion) =>
  promotion.starts_at && localDateKey(new Date(promotion.starts_at));
const endKey = (promotion: Promotion) =>
  promotion.expires_at && localDateKey(lastValidDay(promotion.expires_at));

export const promotionFormOf = (promotion: Promotion): PromotionForm => ({
  code: promotion.code,
  discountType: promotion.discount_type,
  value: String(promotion.discount_value),
  scope: promotion.scope,
  product:
    promotion.product_id && promotion.product_name
      ? { id: promotion.product_id, name: promotion.product_name }
      : null,
  dates: { start: startKey(promotion), end: endKey(promotion) },
  // The switch and not the status: with a new end date, or a higher plan, the code counts again.
  active: promotion.active,
});

const startOfDay = (key: string | null) => key && dateOfKey(key).toISOString();

function endOfDay(key: string | null) {
  if (!key) return null;
  const end = dateOfKey(key);
  end.setHours(23, 59, 59, 999);
  return end.toISOString();
}

/** What the form asks the backend for. A day that was left alone keeps its stored moment. */
export function readPromotion(form: PromotionForm, edited: Promotion | null) {
  const code = promoCodeSchema.safeParse(form.code);
  if (!code.success) return { problem: { message: code.error.issues[0]?.message ?? '' } } as const;
  const value = Number.parseInt(form.value, 10);
  if (!(value > 0) || (form.discountType === 'PERCENTAGE' && value > 100)) {
    return { problem: { key: 'valueError' } } as const;
  }
  const productId = form.scope === 'PRODUCT' ? form.product?.id : null;
  if (productId === undefined) return { problem: { key: 'productRequiredError' } } as const;
  const { start, end } = form.dates;
  return {
    params: {
      p_code: code.data,
      p_discount_type: form.discountType,
      p_discount_value: value,
      p_scope: form.scope,
      p_product_id: productId,
      p_starts_at: edited && start === startKey(edited) ? edited.starts_at : startOfDay(start),
      p_expires_at: edited && end === endKey(edited) ? edited.expires_at : endOfDay(end),
      p_active: form.active,
    },
  } as const;
}

export type PromotionParams = NonNullable<ReturnType<typeof readPromotion>['params']>;
