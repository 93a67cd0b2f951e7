import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import type { PageLimits } from './page-limit';

export interface ManagedPage {
  id: string;
  name: string;
  avatarUrl: string | null;
  verificationStatus: 'UNVERIFIED' | 'PENDING' | 'VERIFIED' | 'SUSPENDED';
  subscriptionTier: string;
}

interface MembershipRow {
  /** None when the Page is gone. */
  pages: {
    id: string;
    name: string;
    avatar_url: string | null;
    verification_status: ManagedPage['verificationStatus'];
    subscription_tier: string;
  } | null;
}

/** The Pages of which a person is an accepted member, the longest-standing first. */
export async function fetchManagedPages(accountId: string): Promise<ManagedPage[]> {
  const rows = unwrap(
    await supabase
      .from('page_members')
      .select('pages(id, name, avatar_url, verification_status, subscription_tier)')
      .eq('account_id', accountId)
      .not('accepted_at', 'is', null)
      .order('accepted_at')
      .order('page_id')
      .overrideTypes<MembershipRow[], { merge: false }>(),
  );
  return rows.flatMap(({ pages: page }) =>
    page
      ? {
          id: page.id,
          name: page.name,
          avatarUrl: page.avatar_url,
          verificationStatus: page.verification_status,
          subscriptionTier: page.subscription_tier,
        }
      : [],
  );
}

/** Which of these Pages are hidden, because whoever owns them has more than their plan allows. */
export async function fetchHiddenPageIds(pageIds: string[]): Promise<string[]> {
  const rows: { page_id: string; visible: boolean }[] = unwrap(
    await supabase.rpc('get_pages_quota_status', { p_page_ids: pageIds }),
  );
  return rows.filter(({ visible }) => !visible).map(({ page_id }) => page_id);
}

interface LimitsRow {
  page_limit: number;
  premium_page_limit: number;
  is_premium: boolean;
}

export async function fetchPageLimits(): Promise<PageLimits> {
  const row = unwrap(await supabase.rpc('get_page_creation_quota').single<LimitsRow>());
  return {
    pageLimit: row.page_limit,
    premiumPageLimit: row.premium_page_limit,
    isPremium: row.is_premium,
  };
}
