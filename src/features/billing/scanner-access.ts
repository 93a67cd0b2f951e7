import { keepPreviousData, useQuery } from '@tanstack/react-query';
import { actorPageId, useActiveActor } from '#/core/actor';
import { premiumQuery } from './premium';

/** Whether the acting identity is premium, and so may use the scanner; none until that is known. */
export function useScannerAccessGate(): { access?: boolean; pageId: string | null } {
  const actor = useActiveActor();
  const pageId = actorPageId(actor);
  const { data } = useQuery({
    ...premiumQuery({ accountId: actor?.accountId ?? '', pageId }),
    enabled: actor !== null,
    staleTime: 60_000,
    // Switching identity keeps the last result until there is a new one.
    placeholderData: keepPreviousData,
  });
  return { access: actor ? data : undefined, pageId };
}
