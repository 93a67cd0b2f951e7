import { pageHasShopFeatures } from '#/features/pages/page-categories';

export const PROFILE_VERIFICATION_LEVELS = [1, 2] as const;
export const PAGE_VERIFICATION_LEVELS = [1, 2, 3] as const;
export type VerificationLevel = (typeof PAGE_VERIFICATION_LEVELS)[number];

/** The level that gives an account its badge. */
export const PROFILE_REQUIRED_VERIFICATION_LEVEL = 2;

/** The level that gives a Page its badge. */
export const requiredVerificationLevel = (category: string | null | undefined) =>
  pageHasShopFeatures(category) ? 3 : 2;

export const requiresDeclaredPhoneConfirmation = (level: number) => level === 1;
export const requiresManualEvidence = (level: number) => level === 3;

/** The most photos that one request can hold. */
export const EVIDENCE_MAX_COUNT = 3;
