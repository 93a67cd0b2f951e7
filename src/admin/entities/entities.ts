import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap, unwrapJson } from '#/core/errors';
import { isId } from '#/core/ids';
import { queryClient } from '#/core/query';
import { readAll } from '#/core/read-all';
import { fetchRoles, readAsStaff } from '../roles';

/** An account or a Page, as the procedures for staff name it. */
export interface Entity {
  type: 'account' | 'page';
  id: string;
}

/** What all that is read of this account or Page has its key below. */
export const entityKey = ({ type, id }: Entity) => ['admin', 'entity', type, id];

/** After something was done to it. The searches show its state, too. */
export function refreshEntity(entity: Entity): Promise<unknown> {
  void queryClient.invalidateQueries({ queryKey: ['admin', 'search'] });
  return queryClient.invalidateQueries({ queryKey: entityKey(entity) });
}

/**
 * Does something to it, and shows what has become of it: also after a failure, for a colleague may have been
 * faster, or only the answer was lost.
 */
export async function changeEntity(entity: Entity, change: () => Promise<unknown>): Promise<void> {
  try {
    await change();
  } catch (error) {
    await refreshEntity(entity);
    throw error;
  }
  await refreshEntity(entity);
}

/** The suspension that runs now, which staff can lift. */
async function fetchRunningSuspension({ type, id }: Entity): Promise<string | undefined> {
  const rows = unwrap(
    await supabase
      .from('sanctions')
      .select('id')
      .eq(type === 'account' ? 'account_id' : 'page_id', id)
      .eq('type', 'SUSPEND')
      .is('lifted_at', null)
      .order('created_at', { ascending: false })
      .limit(1),
  );
  return rows[0]?.id;
}

export interface SubscriptionHistoryEntry {
  id: string;
  /** The plan, without the "PROFILE_" or "PAGE_" before it. */
  tier: string;
  status: string;
  startsAt: string;
  endsAt: string | null;
}

async function fetchSubscriptionHistory({ type, id }: Entity): Promise<SubscriptionHistoryEntry[]> {
  const rows = await readAll(() =>
    supabase
      .from('subscriptions')
      .select('id, plan_code, status, starts_at, ends_at')
      .eq(type === 'account' ? 'subject_account_id' : 'subject_page_id', id)
      .order('created_at', { ascending: false })
      .order('id'),
  );
  return rows.map((row) => ({
    id: row.id,
    tier: row.plan_code.replace(type === 'account' ? /^PROFILE_/ : /^PAGE_/, ''),
    status: row.status,
    startsAt: row.starts_at,
    endsAt: row.ends_at,
  }));
}

export const accountDetailQuery = (id: string) =>
  queryOptions({
    queryKey: [...entityKey({ type: 'account', id }), 'detail'],
    queryFn: async () => {
      if (!isId(id)) return null;
      const entity: Entity = { type: 'account', id };
      const [account, profiles, photos, roles, sanctionId, history] = await Promise.all([
        readAsStaff(
          supabase
            .from('accounts')
            .select(
              'id, phone, declared_phone, email, status, subscription_tier, created_at, deleted_at',
            )
            .eq('id', id)
            .maybeSingle()
            .then(unwrap),
          'PERM-PEOPLE',
        ),
        supabase.from('profiles').select('display_name, handle').eq('account_id', id).maybeSingle(),
        supabase.rpc('get_account_photos', { p_account_id: id }),
        fetchRoles(id),
        fetchRunningSuspension(entity),
        fetchSubscriptionHistory(entity),
      ]);
      return (
        account && {
          ...account,
          profile: unwrap(profiles),
          avatarUri: unwrapJson<{ avatar_url: string | null } | null>(photos)?.avatar_url,
          isStaff: roles.length > 0,
          sanctionId,
          history,
        }
      );
    },
  });

export const pageDetailQuery = (id: string) =>
  queryOptions({
    queryKey: [...entityKey({ type: 'page', id }), 'detail'],
    queryFn: async () => {
      if (!isId(id)) return null;
      const entity: Entity = { type: 'page', id };
      const [pages, sanctionId, history] = await Promise.all([
        supabase.rpc('admin_get_page', { p_page_id: id }),
        fetchRunningSuspension(entity),
        fetchSubscriptionHistory(entity),
      ]);
      const page = unwrap(pages)[0];
      if (!page) return null;
      const owner = await supabase
        .from('profiles')
        .select('display_name, handle')
        .eq('account_id', page.owner_account_id)
        .maybeSingle();
      return { ...page, owner: unwrap(owner), sanctionId, history };
    },
  });

/** Gives a plan by hand, or takes it back with "FREE". `seen` is the one that stood on the screen. */
export async function setTier({ type, id }: Entity, tier: string, seen: string): Promise<void> {
  unwrap(
    type === 'account'
      ? await supabase.rpc('admin_set_profile_subscription_tier', {
          p_account_id: id,
          p_tier: tier,
          p_seen: seen,
        })
      : await supabase.rpc('admin_set_page_subscription_tier', {
          p_page_id: id,
          p_tier: tier,
          p_seen: seen,
        }),
  );
}
