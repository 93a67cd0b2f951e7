import { useEffect } from 'react';
import { useAccountId } from '#/core/session';
import { UNSENT_KEY } from '#/features/messaging/unsent';
import { storage } from '#/platform/storage';

async function sendUnsent(accountId: string) {
  if ((await storage.getAll(UNSENT_KEY)).length === 0) return;
  const { restoreOutbox } = await import('#/features/messaging/thread/outbox');
  await restoreOutbox(accountId);
}

/** Sends what the app had not sent when it was last closed, without waiting for its conversation. */
export function useUnsentMessages(): void {
  const accountId = useAccountId();
  useEffect(() => {
    // After a failure, the next conversation that is opened, or the next start, tries again.
    if (accountId) sendUnsent(accountId).catch(() => undefined);
  }, [accountId]);
}
