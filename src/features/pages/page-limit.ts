/** How many Pages a person may manage, now and with the paid plan. */
export interface PageLimits {
  pageLimit: number;
  premiumPageLimit: number;
  isPremium: boolean;
}

/** What to say when the limit is reached, and whether a plan with more Pages is to be had. */
export function pageLimitNotice({ pageLimit, premiumPageLimit, isPremium }: PageLimits) {
  if (isPremium) return { bodyKey: 'limitReachedBodyPremium', canUpgrade: false } as const;
  if (premiumPageLimit > pageLimit) {
    return { bodyKey: 'limitReachedBodyFree', canUpgrade: true } as const;
  }
  return { bodyKey: 'limitReachedBodyMax', canUpgrade: false } as const;
}
