import { expect, it } from 'vitest';
import { pageLimitNotice } from './page-limit';

it.each([
  [{ isPremium: true, pageLimit: 2, premiumPageLimit: 10 }, 'limitReachedBodyPremium', false],
  [{ isPremium: false, pageLimit: 2, premiumPageLimit: 10 }, 'limitReachedBodyFree', true],
  [{ isPremium: false, pageLimit: 10, premiumPageLimit: 10 }, 'limitReachedBodyMax', false],
])('offers a higher plan only where it allows more: %o', (limits, bodyKey, canUpgrade) => {
  expect(pageLimitNotice(limits)).toEqual({ bodyKey, canUpgrade });
});
