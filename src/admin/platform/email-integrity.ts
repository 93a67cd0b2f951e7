/*
 * Reads how many accounts have each integrity status, and the accounts of one status page by page.
 * All keys begin with `KEY`, so invalidating that refreshes the counts and the lists together.
 */
import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap, unwrapJson } from '#/core/errors';
import { procedurePages } from '#/core/paging';

/**
 * Both the values sent as `p_status` and the source of the type, so a new status is added here
 * alone.
 */
export const INTEGRITY_STATUSES = ['LOCKED', 'PENDING'] as const;
export type IntegrityStatus = (typeof INTEGRITY_STATUSES)[number];

export type EmailIntegrityAccount = Awaited<
  ReturnType<typeof searchEmailIntegrityAccounts>
>[number];

const KEY = ['admin', 'email-integrity'];

/** How many accounts are locked, and how many still have time. */
export const integritySummaryQuery = queryOptions({
  queryKey: [...KEY, 'summary'],
  // The shape is stated by hand: the compiler will not notice if the procedure answers otherwise.
  queryFn: async () =>
    unwrapJson<{ locked: number; pending: number }>(
      await supabase.rpc('admin_email_integrity_summary'),
    ),
});

const searchEmailIntegrityAccounts = async (
  status: IntegrityStatus,
  page: { p_limit: number; p_offset: number },
) =>
  unwrap(
    await supabase.rpc('admin_search_email_integrity_accounts', { p_status: status, ...page }),
  );

export const integrityAccountsQuery = (status: IntegrityStatus) =>
  procedurePages({
    queryKey: [...KEY, status],
    size: 10,
    read: (page) => searchEmailIntegrityAccounts(status, page),
  });
