import type { PushService } from '../../supabase/functions/_shared/push/service.ts';
import type { Backend } from '../backend.ts';

/**
 * Stands in for the push service: messages land in the outbox. A token that begins with "gone" is dead, and what is
 * sent to one that begins with "unclear" arrives without the service's answer.
 */
export const localPush = ({ outbox }: Backend): PushService => ({
  async send(messages) {
    return messages.map(({ to, title, body, data }) => {
      if (to.startsWith('gone')) return 'gone';
      outbox.send({ kind: 'push', to, subject: title, body, data });
      return to.startsWith('unclear') ? 'unclear' : 'sent';
    });
  },
});
