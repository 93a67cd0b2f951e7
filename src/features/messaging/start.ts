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
