/*
 * Reads sanctions in two ways: as the list that concerns a person and the Pages they own, and as
 * the single newest one that closes a given account or Page. Both queries sit under the
 * 'moderation' key, so invalidating that prefix refreshes them too.
 */
import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';

export type Sanction = Awaited<ReturnType<typeof fetchSanctions>>[number];

async function fetchSanctions(accountId: string) {
  // An invitation that is not yet accepted does not make someone an owner here.
  const owned = unwrap(
    await supabase
      .from('page_members')
      .select('page_id')
      .eq('account_id', accountId)
      .eq('role', 'OWNER')
      .not('accepted_at', 'is', null),
  );
  // Each owned Page adds one condition to the OR filter: for account A and Page 7 it reads
  // account_id.eq.A,page_id.eq.7. Without Pages only the account's condition remains.
  const ofOwnedPages = owned.map((membership) => `page_id.eq.${membership.page_id}`);
  return unwrap(
    await supabase
      .from('sanctions')
      .select('id, type, ends_at, lifted_at, decision_id, page:pages(name)')
      .or([`account_id.eq.${accountId}`, ...ofOwnedPages].join())
      .order('created_at', { ascending: false })
      .order('page_id', { nullsFirst: true })
      .order('id'),
  );
}

/** Those of the person and of the Pages they own, the latest first. */
export const sanctionsQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['moderation', 'sanctions', accountId],
    queryFn: () => fetchSanctions(accountId),
  });

export type Sanctioned = { account_id: string } | { page_id: string };

/** Why an account or a Page is closed now, and until when; null when no sanction says it. */
export const closingSanctionQuery = (of: Sanctioned, type: 'SUSPEND' | 'DELETE') =>
  queryOptions({
    queryKey: ['moderation', 'closing', of, type],
    queryFn: async () => {
      const sanctions = supabase
        .from('sanctions')
        .select('ends_at, decision_id')
        .match(of)
        .eq('type', type);
      // A lifted suspension closes nothing any more, so it is filtered out, while a DELETE row
      // counts whatever its lifted_at says.
      const shown = type === 'SUSPEND' ? sanctions.is('lifted_at', null) : sanctions;
      const rows = unwrap(await shown.order('created_at', { ascending: false }).limit(1));
      return rows[0] ?? null;
    },
  });
