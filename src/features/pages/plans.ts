import { router } from 'expo-router';

/** Opens the plans for people, saying that more Pages are what is missing. */
export const openProfilePlans = () =>
  router.push({
    pathname: '/(app)/(billing)/plans',
    params: { for: 'profile', reason: 'page_limit' },
  });

type PagePlanReason =
  'catalog_limit' | 'team_quota_limit' | 'follow_code_limit' | 'promo_code_limit';

/** Opens the plans for a Page, with what its plan falls short of. */
export const openPagePlans = (pageId: string, reason?: PagePlanReason) =>
  router.push({
    pathname: '/(app)/(billing)/plans',
    params: { for: 'page', pageId, ...(reason && { reason }) },
  });
