/*
 * Reads the 50 newest probe flags and adds to each the author entry of its account, so a screen
 * needs no second query.
 */
import { queryOptions } from '@tanstack/react-query';
import { authorKey, fetchAuthorDirectory } from '#/core/authors';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { readAsStaff } from '../roles';

export type SecurityProbeFlag = Awaited<ReturnType<typeof readFlags>>[number];

const LISTED = 50;

async function readFlags() {
  // An empty answer makes `readAsStaff` check the permission, and it throws if that is gone; an
  // empty list that gets through really means no flags.
  const flags = await readAsStaff(
    supabase
      .from('security_probe_flags')
      .select(
        'id, account_id, event_count, window_minutes, first_event_at, last_event_at, created_at',
      )
      .order('created_at', { ascending: false })
      .limit(LISTED)
      .then(unwrap),
    'PERM-PLATFORM',
  );
  // Keeps the order of `flags`, so `refs[i]` belongs to `flags[i]` below. The authors are fetched
  // in one call for all of them.
  const refs = flags.map(({ account_id }) => ({ authorAccountId: account_id }));
  const authors = await fetchAuthorDirectory(refs);
  return flags.map((flag, i) => ({ ...flag, author: authors[authorKey(refs[i]!)] }));
}

/** The accounts that tried many addresses which are not theirs, the latest first. */
export const securityProbesQuery = queryOptions({
  queryKey: ['admin', 'security-probes'],
  queryFn: readFlags,
});
