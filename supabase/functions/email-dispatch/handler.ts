/*
 * Sends queued e-mails batch by batch until the round's time is up or a batch brings no success,
 * and returns how many went out. Those that fail are handed back through `return_emails`.
 */
import { z } from 'zod';
import { endpoint } from '../_shared/endpoint.ts';
import { Refusal, unwrap } from '../_shared/errors.ts';
import { ROUND_MS } from '../_shared/round.ts';
import { unsubscribeLink } from '../_shared/unsubscribe.ts';
import { emailOf, type QueuedEmail } from './email.ts';

/** Sends the e-mails whose turn it is. The database hands them out to the scheduler alone. */
export const handler = endpoint(z.object({}), async (_, { caller, env }) => {
  const { mail, webOrigin, unsubscribeSecret, brandName } = env;
  if (!mail || !brandName || !webOrigin || !unsubscribeSecret) {
    throw new Refusal('e-mails are not set up', 503);
  }
  const end = Date.now() + ROUND_MS;
  let sent = 0;
  while (Date.now() < end) {
    // The time is checked between batches only, so one that has begun is finished.
    const emails = unwrap(await caller.rpc('take_emails')) as QueuedEmail[];
    // One failure does not stop the others, and the outcomes keep the order of the e-mails, which
    // the filter below relies on.
    const outcomes = await Promise.allSettled(
      emails.map(async (email) => {
        const link =
          email.broadcast_type &&
          (await unsubscribeLink(webOrigin, email.account_id, unsubscribeSecret));
        await mail.send(emailOf(email, brandName, link));
      }),
    );
    const failed = emails.filter((_, i) => outcomes[i]!.status === 'rejected');
    if (failed.length > 0) {
      unwrap(await caller.rpc('return_emails', { p_ids: failed.map(({ id }) => id) }));
      console.error(outcomes.find(({ status }) => status === 'rejected'));
    }
    sent += emails.length - failed.length;
    // Ends the loop on an empty queue, too, as 0 equals 0. With 2 of 5 failed it goes on.
    if (failed.length === emails.length) break;
  }
  return { sent };
});
