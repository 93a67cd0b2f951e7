/*
 * Reads the appeals, as a list and one by one, and answers them. Both reads share one key prefix,
 * so `appealsChanged` marks them all stale together. Answering writes the result into the cached
 * appeal first and then refreshes appeals and cases from the server.
 */
import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { isId } from '#/core/ids';
import { queryClient } from '#/core/query';
import { readAll } from '#/core/read-all';
import { readAsStaff } from '../roles';
import { casesChanged } from './cases';

const KEY = ['admin', 'appeals'];

export const appealsChanged = () => queryClient.invalidateQueries({ queryKey: KEY });

/**
 * `as const` keeps the literal text, from which the client infers the type of the rows.
 */
const APPELLANT =
  'appellant:accounts!ai_appeals_account_id_fkey(profile:profiles(display_name, handle))' as const;

/** Those that wait come first, the newest of them at the top. */
export const appealsQuery = queryOptions({
  queryKey: [...KEY, 'list'],
  // The id settles ties, so rows with equal status and time keep one order from request to
  // request.
  queryFn: () =>
    readAsStaff(
      readAll(() =>
        supabase
          .from('ai_appeals')
          .select(`id, account_id, argument, status, outcome, created_at, ${APPELLANT}`)
          .order('status')
          .order('created_at', { ascending: false })
          .order('id'),
      ),
      'PERM-MODERATION',
    ),
});

export type Appeal = NonNullable<Awaited<ReturnType<typeof fetchAppeal>>>;

async function readAppeal(id: string) {
  return unwrap(
    await supabase
      .from('ai_appeals')
      .select(
        `id, account_id, argument, status, outcome, created_at, ${APPELLANT},
         decision:moderation_decisions(action, rationale, duration_days, restored_at, case:moderation_cases(id, target_type))`,
      )
      .eq('id', id)
      .maybeSingle(),
  );
}

/**
 * A malformed id gives null without a request, the same answer as an id that matches no row.
 */
const fetchAppeal = async (id: string) =>
  isId(id) ? readAsStaff(readAppeal(id), 'PERM-MODERATION') : null;

export const appealQuery = (id: string) =>
  queryOptions({ queryKey: [...KEY, 'appeal', id], queryFn: () => fetchAppeal(id) });

/**
 * Accepting lifts what the contested decision imposed, and shows again what it removed. Somebody else
 * may have answered meanwhile.
 */
export async function resolveAppeal(id: string, outcome: 'ACCEPTED' | 'REJECTED'): Promise<void> {
  // There is no catch: a failure still reaches the caller, after the refresh in `finally`.
  try {
    const restored_at = unwrap(
      await supabase.rpc('admin_resolve_appeal', { p_appeal_id: id, p_outcome: outcome }),
    );
    // An appeal that is not in the cache stays out of it, since the updater then returns
    // undefined.
    queryClient.setQueryData(
      appealQuery(id).queryKey,
      (appeal) =>
        appeal && {
          ...appeal,
          ...{ status: 'RESOLVED' as const, outcome },
          decision: appeal.decision && { ...appeal.decision, restored_at },
        },
    );
  } finally {
    // Cases are refreshed too, because the earlier decisions cached there carry the outcome of
    // their appeals. Neither refresh is awaited.
    void appealsChanged();
    void casesChanged();
  }
}

/** How an appellant is named: by the account where there is no profile (any more). */
export const appellantName = ({
  account_id,
  appellant,
}: Pick<Appeal, 'account_id' | 'appellant'>) =>
  appellant?.profile
    ? `${appellant.profile.display_name} — @${appellant.profile.handle}`
    : account_id;
