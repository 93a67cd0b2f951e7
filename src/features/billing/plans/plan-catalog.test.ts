/*
 * Checks that plan lines get the right text and number, that a Page's category picks its catalog,
 * and that the French texts cover the lines of all three catalogs.
 */
import { describe, expect, it } from 'vitest';
import fr from '#/i18n/fr/billing';
import {
  featureLabel,
  PAGE_NO_SHOP_PLAN_CATALOG,
  PAGE_SHOP_PLAN_CATALOG,
  PROFILE_PLAN_CATALOG,
  pagePlanCatalog,
  type TierLimit,
} from './plan-catalog';

/**
 * Both limits reach 99, but just the first may be unlimited, so equal numbers must read
 * differently. BUSINESS has no value on purpose.
 */
const limits: TierLimit[] = [
  {
    limit_key: 'PAGE_ADMINS',
    values: { FREE: 1, PRO: 9, BRAND: 99 },
    allows_unlimited: true,
    max_value: 99,
  },
  { limit_key: 'PROMO_CODES', values: { PRO: 99 }, allows_unlimited: false, max_value: 99 },
];
const admins = { key: 'teamAdmins', included: true, limitKey: 'PAGE_ADMINS' } as const;
const promos = { key: 'promoCodes', included: true, limitKey: 'PROMO_CODES' } as const;

// Null is expected in two ways: BUSINESS is absent from the values of `PAGE_ADMINS`, and
// `FOLLOW_CODES` is absent from the limits altogether. A line without a limit keeps its key,
// included or not.
it.each([
  [admins, 'PRO', { key: 'teamAdmins', count: 9 }],
  [admins, 'BRAND', { key: 'teamAdminsUnlimited' }],
  [admins, 'BUSINESS', null],
  [promos, 'PRO', { key: 'promoCodes', count: 99 }],
  [{ ...promos, limitKey: 'FOLLOW_CODES' }, 'PRO', null],
  [{ key: 'badge', included: false }, 'PRO', { key: 'badge' }],
] as const)('%o on %s reads %o', (feature, tier, label) => {
  expect(featureLabel(feature, tier, limits)).toEqual(label);
});

it.each([
  ['BOUTIQUE', PAGE_SHOP_PLAN_CATALOG],
  ['MEDIA', PAGE_NO_SHOP_PLAN_CATALOG],
  [null, PAGE_SHOP_PLAN_CATALOG],
])('a Page of category %s is offered its own plans', (category, catalog) => {
  expect(pagePlanCatalog(category)).toBe(catalog);
});

describe('every line of every plan', () => {
  it.each([PAGE_SHOP_PLAN_CATALOG, PAGE_NO_SHOP_PLAN_CATALOG, PROFILE_PLAN_CATALOG])(
    'has its text in $group',
    ({ group, plans }) => {
      const labels = Object.keys(fr.plans[group].featureLabels);
      for (const { key, limitKey } of plans.flatMap(({ features }) => features)) {
        // A line with a limit is read with a count, for which i18next looks up plural forms such
        // as `teamAdmins_other`; the bare key needn't exist.
        expect(labels).toContain(limitKey ? `${key}_other` : key);
      }
    },
  );
});
