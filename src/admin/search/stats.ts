import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrapJson } from '#/core/errors';

interface Growth {
  total: number;
  suspended: number;
  newThisWeek: number;
  newPreviousWeek: number;
}

export interface AdminAccountPageStats {
  accounts: Growth & { active: number };
  pages: Growth & { verified: number };
}

export const accountPageStatsQuery = queryOptions({
  queryKey: ['admin', 'account and page stats'],
  queryFn: async () =>
    unwrapJson<AdminAccountPageStats>(await supabase.rpc('admin_account_page_stats')),
});

/** A figure as it is shown, also before it is known. */
export const formatStat = (value: number | undefined, format: (value: number) => string): string =>
  value === undefined ? '—' : format(value);

/** By how many percent this week is above the previous one; null after a week without any. */
export const weekOverWeekPercent = (current: number, previous: number): number | null =>
  previous === 0 ? null : Math.round(((current - previous) / previous) * 100);
