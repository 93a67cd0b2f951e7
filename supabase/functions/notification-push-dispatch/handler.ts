/*
 * Works through the push queue in batches until it is empty or the round's time is up. Each batch
 * is taken, worded, sent and settled before the next is taken, and the reply counts the pushes
 * that went out.
 */
import { z } from 'zod';
import { endpoint } from '../_shared/endpoint.ts';
import { unwrap } from '../_shared/errors.ts';
import { ROUND_MS } from '../_shared/round.ts';
import { messageOf, type QueuedPush } from './message.ts';

/** Empties the queue of pushes. The database hands it out to the scheduler alone. */
export const handler = endpoint(z.object({}), async (_, { caller, env }) => {
  const { push: service, brandName } = env;
  if (!service || !brandName) throw new Error('no push service');
  const settle = async (sent: QueuedPush[], gone: QueuedPush[], unclear: QueuedPush[]) =>
    unwrap(
      await caller.rpc('settle_pushes', {
        p_sent: sent.map(({ id }) => id),
        p_gone: gone.map(({ push_token }) => push_token),
        p_unclear: unclear.map(({ id }) => id),
      }),
    );
  // The clock is read between batches only, so a batch begun just before the end is still
  // finished.
  const end = Date.now() + ROUND_MS;
  let sent = 0;
  while (Date.now() < end) {
    const pushes = unwrap(await caller.rpc('take_pushes')) as QueuedPush[];
    if (pushes.length === 0) break;
    const messages = pushes.map((push) => messageOf(push, brandName));
    const outcomes = await service.send(messages).catch(async (error) => {
      // Staff see from this that nothing gets out.
      await settle([], [], []);
      throw error;
    });
    // Outcomes are matched by position: with ['sent', 'gone'], the second push is the one whose
    // token is settled as gone. The messages must therefore keep the order of the pushes.
    const withOutcome = (outcome: string) => pushes.filter((_, i) => outcomes[i] === outcome);
    const done = withOutcome('sent');
    const unclear = withOutcome('unclear');
    await settle(done, withOutcome('gone'), unclear);
    // The rest waits for a service that answers.
    if (unclear.length > 0) throw new Error('push: the answer could not be read');
    sent += done.length;
  }
  return { sent };
});
