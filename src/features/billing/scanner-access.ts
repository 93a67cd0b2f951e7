import { useQuery } from '@tanstack/react-query';
import { actorPageId, useActiveActor } from '#/core/actor';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';

/** Whether the acting identity is premium, and so may use the scanner; none until that is known. */
export function useScannerAccessGate(): { access?: boolean; pageId: string | null } {
  const actor = useActiveActor();
  const { data } = useQuery({
    queryKey: ['scanner-access', actor?.kind === 'PAGE' ? actor.pageId : actor?.accountId],
    enabled: actor !== null,
    staleTime: 5 * 60_000,
    queryFn: async () => {
      const premium = unwrap(
        actor?.kind === 'PAGE'
          ? await supabase.rpc('is_page_premium', { p_page_id: actor.pageId })
          : await supabase.rpc('is_profile_premium', { p_account_id: actor!.accountId }),
      );
      return premium === true;
    },
  });
  return { access: data, pageId: actorPageId(actor) };
}
