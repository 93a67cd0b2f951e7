import type { Database } from '#/core/database.gen';

type Quota = Database['public']['Functions']['get_page_creation_quota']['Returns'][number];
/** How many Pages a person may manage, now and with the paid plan. */
export type PageLimits = Pick<Quota, 'page_limit' | 'premium_page_limit' | 'is_premium'>;

/** What to say when the limit is reached, and whether a plan with more Pages is to be had. */
export function pageLimitNotice({ page_limit, premium_page_limit, is_premium }: PageLimits) {
  if (is_premium) return { bodyKey: 'limitReachedBodyPremium', canUpgrade: false } as const;
  if (premium_page_limit > page_limit) {
    return { bodyKey: 'limitReachedBodyFree', canUpgrade: true } as const;
  }
  return { bodyKey: 'limitReachedBodyMax', canUpgrade: false } as const;
}
