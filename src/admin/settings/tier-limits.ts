import { supabase } from '#/core/client';
import type { TierLimit } from '#/features/billing/plans/plan-catalog';
import { tierLimitsQuery } from '#/features/billing/plans/plans';
import { sendChange } from '../kit/send-change';

export { tierLimitsQuery };

/** By plan: what becomes of the changed ones, and what stood on the screen. */
export const saveTierLimits = (
  key: string,
  values: Record<string, number>,
  seen: TierLimit['values'],
) =>
  sendChange(
    supabase.rpc('admin_set_tier_limits', { p_limit_key: key, p_values: values, p_seen: seen }),
    tierLimitsQuery().queryKey,
  );
