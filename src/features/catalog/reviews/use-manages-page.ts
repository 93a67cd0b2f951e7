import { useQuery } from '@tanstack/react-query';
import type { ActiveActor } from '#/core/actor';
import { pageMembershipQuery } from '#/features/pages/manage-access';

/**
 * Whether the acting identity belongs to the Page, and so has no say about it: the Page itself, or
 * somebody of its team in their own name. Undefined until it is known.
 */
export function useManagesPage(pageId: string | null | undefined, actor: ActiveActor) {
  const isAccount = actor.kind === 'ACCOUNT';
  const { data } = useQuery({
    ...pageMembershipQuery(actor.accountId, pageId ?? ''),
    enabled: isAccount && Boolean(pageId),
  });
  if (!pageId) return pageId === null ? false : undefined;
  if (!isAccount) return actor.pageId === pageId;
  return data === undefined ? undefined : data !== null;
}
