import type { Database } from '#/core/database.gen';
import { pageHasShopFeatures } from '#/features/pages/page-categories';

type Tables = Database['public']['Tables'];
export type SubscriptionTier =
  Tables['pages']['Row']['subscription_tier'] | Tables['accounts']['Row']['subscription_tier'];

export type TierLimitKey =
  'CATALOG_PRODUCTS' | 'CATALOG_RANGES' | 'PAGE_ADMINS' | 'FOLLOW_CODES' | 'PROMO_CODES';

/** One line of a plan's card. */
export interface PlanFeature {
  /** Its text, below `featureLabels`. */
  key: string;
  /** Otherwise the card shows it locked. */
  included: boolean;
  /** The line tells how much of this the plan allows. */
  limitKey?: TierLimitKey;
}

export interface PlanCatalogEntry {
  code: SubscriptionTier;
  features: PlanFeature[];
}

export interface PlanCatalog {
  /** Where its texts stand, below `billing:plans`. */
  group: 'page' | 'pageNoShop' | 'profile';
  recommended: SubscriptionTier;
  /** The lowest plan first. */
  plans: PlanCatalogEntry[];
}

const has = (...keys: string[]): PlanFeature[] => keys.map((key) => ({ key, included: true }));
const lacks = (...keys: string[]): PlanFeature[] => keys.map((key) => ({ key, included: false }));
const limited = (key: string, limitKey: TierLimitKey) => ({ key, included: true, limitKey });

const team = [limited('teamAdmins', 'PAGE_ADMINS'), limited('followCodes', 'FOLLOW_CODES')];
const shop = [
  limited('catalogProducts', 'CATALOG_PRODUCTS'),
  limited('catalogRanges', 'CATALOG_RANGES'),
  ...team,
  limited('promoCodes', 'PROMO_CODES'),
];
const business = has('statsAdvancedExport', 'autoReplies', 'aiAssistant200', 'adCredits5000');
const brand = has('marketInsights', 'adCredits25000', 'dedicatedSupport');
const pro = has('statsAdvanced', 'scheduling', 'aiAssistant50');
const free = [...has('statsBasic'), ...lacks('badge', 'scheduling')];

export const PAGE_SHOP_PLAN_CATALOG: PlanCatalog = {
  group: 'page',
  recommended: 'PRO',
  plans: [
    { code: 'FREE', features: [...shop, ...free] },
    { code: 'PRO', features: [...has('badge'), ...shop, ...pro] },
    { code: 'BUSINESS', features: [...shop, ...business] },
    { code: 'BRAND', features: [...shop, ...brand] },
  ],
};

export const PAGE_NO_SHOP_PLAN_CATALOG: PlanCatalog = {
  group: 'pageNoShop',
  recommended: 'PRO',
  plans: [
    { code: 'FREE', features: [...has('dirListing'), ...team, ...free] },
    { code: 'PRO', features: [...has('badge', 'dirPriority'), ...team, ...pro] },
    { code: 'BUSINESS', features: [...has('proPlusDirectoryTop'), ...team, ...business] },
    { code: 'BRAND', features: [...has('businessUnlimited'), ...team, ...brand] },
  ],
};

export const PROFILE_PLAN_CATALOG: PlanCatalog = {
  group: 'profile',
  recommended: 'PREMIUM',
  plans: [
    {
      code: 'FREE',
      features: [...has('coreAccess'), ...lacks('scannerProduct', 'scannerSkin', 'badge')],
    },
    { code: 'PREMIUM', features: has('scannerProduct', 'scannerSkin', 'badge', 'prioritySupport') },
  ],
};

/** The plans of a Page of this category, or without one of a Page of an unknown kind. */
export const pagePlanCatalog = (category: string | null | undefined): PlanCatalog =>
  !category || pageHasShopFeatures(category) ? PAGE_SHOP_PLAN_CATALOG : PAGE_NO_SHOP_PLAN_CATALOG;

export interface TierLimit {
  limit_key: string;
  values: Partial<Record<SubscriptionTier, number>>;
  allows_unlimited: boolean;
  max_value: number;
}

/** Whether a limit's value stands for "as many as you like". */
export const isUnlimitedValue = (
  value: number,
  { allows_unlimited, max_value }: Pick<TierLimit, 'allows_unlimited' | 'max_value'>,
) => allows_unlimited && value >= max_value;

/** The text of a card's line, and its number; null when the plan's limit is not known. */
export function featureLabel(
  { key, limitKey }: PlanFeature,
  tier: SubscriptionTier,
  limits: readonly TierLimit[],
): { key: string; count?: number } | null {
  if (!limitKey) return { key };
  const limit = limits.find(({ limit_key }) => limit_key === limitKey);
  const count = limit?.values[tier];
  if (!limit || count === undefined) return null;
  return isUnlimitedValue(count, limit) ? { key: `${key}Unlimited` } : { key, count };
}
