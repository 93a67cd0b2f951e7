import { z } from 'zod';
import type { PushMessage, PushOutcome, PushService } from './service.ts';

const ADDRESS = 'https://exp.host/--/api/v2/push/send';

const REPLY = z.object({
  data: z.array(
    z.object({
      status: z.string(),
      details: z.object({ error: z.string().optional() }).nullish(),
    }),
  ),
});

function outcomeOf({ status, details }: z.infer<typeof REPLY>['data'][number]): PushOutcome {
  if (status === 'ok') return 'sent';
  return details?.error === 'DeviceNotRegistered' ? 'gone' : 'failed';
}

/** What the service refuses for what it holds; all else, such as a wrong access token, concerns every message. */
const REFUSALS = [400, 413, 422];

/** The push service that issues the app's device tokens. The access token is optional there. */
export function expoPush(setting: (name: string) => string | undefined): PushService {
  const post = (messages: PushMessage[]) => {
    const accessToken = setting('EXPO_ACCESS_TOKEN');
    return fetch(ADDRESS, {
      method: 'POST',
      headers: {
        'content-type': 'application/json',
        ...(accessToken && { authorization: `Bearer ${accessToken}` }),
      },
      body: JSON.stringify(
        messages.map((message) => ({
          ...message,
          sound: 'default',
          priority: 'high',
          channelId: 'default',
        })),
      ),
      signal: AbortSignal.timeout(20_000),
    });
  };

  /** A single token, such as one of another project, has the service refuse all: halves find it. */
  async function deliver(messages: PushMessage[]): Promise<(PushOutcome | 'refused')[]> {
    const response = await post(messages);
    if (response.ok) {
      const reply = REPLY.safeParse(await response.json().catch(() => undefined));
      if (reply.data?.data.length !== messages.length) return messages.map(() => 'unclear');
      return reply.data.data.map(outcomeOf);
    }
    if (!REFUSALS.includes(response.status)) throw new Error(`push: ${response.status}`);
    if (messages.length === 1) return ['refused'];
    const middle = Math.ceil(messages.length / 2);
    const outcomes: (PushOutcome | 'refused')[] = [];
    for (const half of [messages.slice(0, middle), messages.slice(middle)]) {
      // The other half may have been sent, and must not be sent again.
      outcomes.push(...(await deliver(half).catch(() => half.map(() => 'failed' as const))));
    }
    return outcomes;
  }

  return {
    async send(messages) {
      const outcomes = await deliver(messages);
      if (messages.length > 1 && outcomes.every((outcome) => outcome === 'refused')) {
        throw new Error('push: every message is refused, so it is no fault of the tokens');
      }
      return outcomes.map((outcome) => (outcome === 'refused' ? 'gone' : outcome));
    },
  };
}
