import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap, unwrapJson } from '#/core/errors';

const DAY_MS = 86_400_000;

async function isEmailCheckedLately(accountId: string): Promise<boolean> {
  const [account, policy] = await Promise.all([
    supabase.from('accounts').select('email_last_verified_at').eq('id', accountId).maybeSingle(),
    supabase.rpc('get_email_reverification_policy'),
  ]);
  const checkedAt = unwrap(account)?.email_last_verified_at;
  const { intervalDays } = unwrapJson<{ intervalDays: number }>(policy);
  if (!checkedAt || !intervalDays) return false;
  return (Date.now() - Date.parse(checkedAt)) / DAY_MS < intervalDays;
}

/** Whether the account's address was confirmed so lately that no new check is due. */
export const emailCheckQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['email-check', accountId],
    queryFn: () => isEmailCheckedLately(accountId),
  });
