import { pageHasShopFeatures } from '../pages/page-categories.ts';

export type PostAuthorType = 'PROFILE' | 'PAGE';

export const POST_CTA_TYPES = ['MESSAGE', 'VISIT_SHOP', 'BUY_NOW'] as const;
export type PostCtaType = (typeof POST_CTA_TYPES)[number];
/** Why a Page may not use a button: its plan, or because it is no shop. */
export type PostCtaLockReason = 'SUBSCRIPTION' | 'CATEGORY';

/** In UTF-16 code units, as text fields count. */
export const POST_BODY_LIMITS = {
  PROFILE: { TEXT_ONLY: 200, WITH_MEDIA: 2500 },
  PAGE: { TEXT_ONLY: 200, WITH_MEDIA: 5000 },
} as const;

export const maxPostBodyLength = (author: PostAuthorType, withMedia: boolean): number =>
  POST_BODY_LIMITS[author][withMedia ? 'WITH_MEDIA' : 'TEXT_ONLY'];

/** The buttons that a Page's posts may carry; a Page without a tier counts as "FREE". */
export function pageAllowedPostCtaTypes(
  category: string | null | undefined,
  tier: string,
): PostCtaType[] {
  return pageHasShopFeatures(category) && tier !== 'FREE' ? [...POST_CTA_TYPES] : ['MESSAGE'];
}

export function postCtaLockReason(
  ctaType: PostCtaType,
  category: string | null | undefined,
  tier: string,
): PostCtaLockReason | null {
  if (pageAllowedPostCtaTypes(category, tier).includes(ctaType)) return null;
  return pageHasShopFeatures(category) ? 'SUBSCRIPTION' : 'CATEGORY';
}
