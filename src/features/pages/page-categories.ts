import type { Row } from '#/core/database.gen';
import type { IconName } from '#/ui/Icon';

export type PageCategory = Row<'pages'>['category'];

export const PAGE_CATEGORIES = [
  'BOUTIQUE',
  'MEDIA',
  'INFLUENCEUR',
  'MARQUE',
  'PROFESSIONNEL',
] as const satisfies PageCategory[];

const SHOP_CATEGORIES = ['BOUTIQUE', 'MARQUE'];

/** Whether Pages of this category sell products. */
export const pageHasShopFeatures = (category: string | null | undefined) =>
  SHOP_CATEGORIES.includes(category ?? '');

/** Whether a Page sees live what visitors do with it. */
export const pageHasRtInsights = (category: string | null | undefined, tier: string) =>
  pageHasShopFeatures(category) && tier === 'BRAND';

/** What a person who creates a Page chooses first, and the categories that each kind leads to. */
export const PAGE_KINDS = {
  PROFESSIONNELLE: ['INFLUENCEUR', 'MEDIA', 'PROFESSIONNEL'],
  BOUTIQUE: ['BOUTIQUE'],
  MARQUE: ['MARQUE'],
} as const satisfies Record<string, PageCategory[]>;

export type PageKind = keyof typeof PAGE_KINDS;

export const PAGE_ICONS = {
  PROFESSIONNELLE: 'briefcase-outline',
  BOUTIQUE: 'storefront-outline',
  MARQUE: 'ribbon-outline',
  INFLUENCEUR: 'star-outline',
  MEDIA: 'newspaper-outline',
  PROFESSIONNEL: 'cut-outline',
} as const satisfies Record<PageKind | PageCategory, IconName>;
