import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import type { Subject } from '../subject';
import { offerQuery } from './offer';
import type { Purchase } from './purchase';

/** The plan that makes room once another one is paid: it ends, or waits where it has no end. */
export interface PlanChange {
  tier: string;
  ends_at: string | null;
  /** How much longer the new one lasts by what is left of it. */
  days_kept: number | null;
}

/** Null where no plan makes room. Read again together with the offer. */
export const planChangeQuery = (subject: Subject, purchase: Purchase) =>
  queryOptions({
    queryKey: [...offerQuery(subject, purchase).queryKey, 'change'],
    queryFn: async (): Promise<PlanChange | null> => {
      if (purchase.kind !== 'plan') return null;
      const asked = { p_tier: purchase.tier, p_page_id: subject.pageId ?? undefined };
      return unwrap(await supabase.rpc('get_plan_change', asked))[0] ?? null;
    },
  });
