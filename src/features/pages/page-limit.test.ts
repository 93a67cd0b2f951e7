/*
 * Covers the three outcomes of `pageLimitNotice`: already premium, a paid plan that allows more
 * (10 against 2), and one that adds nothing (10 against 10).
 */
import { expect, it } from 'vitest';
import { pageLimitNotice } from './page-limit';

it.each([
  [{ is_premium: true, page_limit: 2, premium_page_limit: 10 }, 'limitReachedBodyPremium', false],
  [{ is_premium: false, page_limit: 2, premium_page_limit: 10 }, 'limitReachedBodyFree', true],
  [{ is_premium: false, page_limit: 10, premium_page_limit: 10 }, 'limitReachedBodyMax', false],
])('offers a higher plan only where it allows more: %o', (limits, bodyKey, canUpgrade) => {
  expect(pageLimitNotice(limits)).toEqual({ bodyKey, canUpgrade });
});
