import { useEffect } from 'react';
import { reportProbe } from '#/core/security-probe';
import { NotFoundScreen } from '#/ui/NotFoundScreen';
import { goBackOr } from '#/ui/navigation';

/** For an address under which this person has no conversation. */
export function UnknownConversation({ id }: { id: string }) {
  useEffect(() => reportProbe('conversation', id), [id]);
  return <NotFoundScreen onBack={() => goBackOr('/')} />;
}
