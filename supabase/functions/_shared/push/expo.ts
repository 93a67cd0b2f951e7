import { z } from 'zod';
import type { PushOutcome, PushService } from './service.ts';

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

/** The push service that issues the app's device tokens. The access token is optional there. */
export const expoPush = (setting: (name: string) => string | undefined): PushService => ({
  async send(messages) {
    const accessToken = setting('EXPO_ACCESS_TOKEN');
    const response = await fetch(ADDRESS, {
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
    if (!response.ok) throw new Error(`push: ${response.status}`);
    return REPLY.parse(await response.json()).data.map(outcomeOf);
  },
});
