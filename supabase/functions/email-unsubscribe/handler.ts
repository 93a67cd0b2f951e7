import { z } from 'zod';
import { endpoint } from '../_shared/endpoint.ts';
import { Refusal, unwrap } from '../_shared/errors.ts';
import { isUnsubscribeToken } from '../_shared/unsubscribe.ts';

const Link = z.object({ u: z.string().max(64), t: z.string().max(64) });

/** Ends the announcement e-mails to the account that the link names, without a login. */
export const handler = endpoint(Link, async ({ u, t }, { service, env }) => {
  // One response for every link that is not ours, so that nobody learns who has an account.
  const refusal = new Refusal('invalid link');
  if (!env.unsubscribeSecret) throw new Error('UNSUBSCRIBE_SECRET is not set');
  if (!(await isUnsubscribeToken(u, t, env.unsubscribeSecret))) throw refusal;
  const changed = unwrap(
    await service
      .from('account_settings')
      .update({ email_announcements: false })
      .eq('account_id', u)
      .select('account_id'),
  );
  if (changed?.length !== 1) throw refusal;
  return {};
});
