import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap, unwrapJson } from '#/core/errors';

/** A conversation to open, or a request that the other person has to accept first. */
export interface ConversationStart {
  kind: 'conversation' | 'request';
  id: string;
}

export async function startOrRequestConversation(
  otherAccountId: string,
): Promise<ConversationStart> {
  return unwrapJson(
    await supabase.rpc('start_direct_conversation', { p_other_account_id: otherAccountId }),
  );
}

/** The conversation of the account, or of the Page it acts as, with another Page; returns its id. */
export async function startPageConversation(
  pageId: string,
  actorPageId: string | null = null,
): Promise<string> {
  return unwrap(
    await supabase.rpc('start_page_conversation', {
      p_page_id: pageId,
      p_actor_page_id: actorPageId,
    }),
  );
}

/** Only for a Page with a plan, or one that the person has written to; returns the conversation's id. */
export async function startPageToAccountConversation(
  pageId: string,
  accountId: string,
): Promise<string> {
  const parties = { p_page_id: pageId, p_target_account_id: accountId };
  return unwrap(await supabase.rpc('start_page_to_account_conversation', parties));
}

/** People whose name or handle contains this text. */
export const peopleQuery = (search: string, exceptAccountId: string) =>
  queryOptions({
    queryKey: ['people', search],
    queryFn: async () =>
      unwrap(
        await supabase.rpc('search_profiles_by_name_or_handle', {
          p_query: search,
          p_limit: 20,
          p_exclude_account_id: exceptAccountId,
        }),
      ),
  });
