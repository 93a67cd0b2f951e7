import { type InfiniteData, queryOptions } from '@tanstack/react-query';
import { type ActiveActor, actorKey, actorPageId, idColumns } from '#/core/actor';
import {
  type AuthorRef,
  authorKey,
  fetchAuthorDirectory,
  getCachedAuthorInfo,
} from '#/core/authors';
import { supabase } from '#/core/client';
import type { Database } from '#/core/database.gen';
import { unwrap } from '#/core/errors';
import { procedurePages, removeFromPages } from '#/core/paging';
import { queryClient } from '#/core/query';

export type Conversation = Database['public']['Functions']['get_conversations']['Returns'][number];

/** Whom a conversation is with; a group is with nobody in particular. */
export const counterpartOf = (conversation: Conversation): AuthorRef | null =>
  conversation.other_account_id || conversation.other_page_id
    ? {
        authorAccountId: conversation.other_account_id,
        authorPageId: conversation.other_page_id,
      }
    : null;

/** Conversations with the names of whom they are with, or they would all be called the same at first. */
async function readConversations(
  choice: Database['public']['Functions']['get_conversations']['Args'],
): Promise<Conversation[]> {
  const conversations = unwrap(await supabase.rpc('get_conversations', choice));
  const others = conversations.flatMap((conversation) => counterpartOf(conversation) ?? []);
  await fetchAuthorDirectory(others.filter((other) => !getCachedAuthorInfo(other)));
  return conversations;
}

const readPages = (actor: ActiveActor, choice: { p_search?: string; p_all?: boolean }) =>
  procedurePages({
    queryKey: ['conversations', actorKey(actor), choice],
    size: 30,
    read: (page) => readConversations({ ...choice, p_page_id: actorPageId(actor), ...page }),
  });

/** The inbox of the acting identity, the latest first; `search` is part of the other one's name. */
export const conversationsQuery = (actor: ActiveActor, search: string) =>
  readPages(actor, search ? { p_search: search } : {});

/** Also those that are hidden or still empty: whom something can be sent to. */
export const allConversationsQuery = (actor: ActiveActor) => readPages(actor, { p_all: true });

/** Hides what was there to see: with a message that came since, the conversation stays in the list. */
export async function hideConversation(
  actor: ActiveActor,
  { id, is_held, last_message_at: seen }: Conversation,
): Promise<void> {
  if (is_held) {
    unwrap(await supabase.rpc('hide_page_conversation', { p_conversation_id: id, p_seen: seen }));
  } else {
    // Asks for the row back: a refused change would look like a successful one.
    unwrap(
      await supabase
        .from('conversation_members')
        .update({ hidden_at: seen })
        .eq('conversation_id', id)
        .match(idColumns(actor))
        .select('id')
        .single(),
    );
  }
  removeFromPages<Conversation>(['conversations', actorKey(actor)], (row) => row.id === id);
  void queryClient.invalidateQueries({ queryKey: ['messages', 'unread'] });
}

async function findConversation(id: string, pageId: string | null) {
  const [conversation] = await readConversations({ p_conversation_id: id, p_page_id: pageId });
  return conversation;
}

interface Participation {
  conversation: Conversation;
  me: ActiveActor;
}

/**
 * The conversation as another Page of the person's has it: notifications for all their Pages lead here,
 * whoever they act as.
 */
async function findInTeams(id: string, accountId: string): Promise<Participation | null> {
  const row = unwrap(
    await supabase
      .from('conversations')
      .select('page_id, conversation_members(page_id)')
      .eq('id', id)
      .maybeSingle(),
  );
  const pages = [row?.page_id, ...(row?.conversation_members ?? []).map((one) => one.page_id)];
  for (const pageId of pages) {
    const conversation = pageId && (await findConversation(id, pageId));
    if (!conversation) continue;
    const page = { authorPageId: pageId };
    const { name = '', avatarUrl = null } =
      (await fetchAuthorDirectory([page]))[authorKey(page)] ?? {};
    const me = {
      kind: 'PAGE',
      accountId,
      pageId,
      pageName: name,
      pageAvatarUrl: avatarUrl,
    } as const;
    return { conversation, me };
  }
  return null;
}

/** A conversation as the inbox of the acting identity has it. */
const listed = (id: string, actor: ActiveActor) =>
  queryClient
    .getQueriesData<InfiniteData<Conversation[]>>({ queryKey: ['conversations', actorKey(actor)] })
    .flatMap(([, data]) => data?.pages.flat() ?? [])
    .find((conversation) => conversation.id === id);

/**
 * One conversation and who the person is in it: the Page that they act as, where it takes part, else
 * themselves, else another Page of theirs. Null when there is no such conversation for them.
 */
export const conversationQuery = (id: string, actor: ActiveActor) =>
  queryOptions({
    queryKey: ['conversation', id, actorKey(actor)],
    queryFn: async (): Promise<Participation | null> => {
      const asPage = actor.kind === 'PAGE' && (await findConversation(id, actor.pageId));
      if (asPage) return { conversation: asPage, me: actor };
      const conversation = await findConversation(id, null);
      return conversation
        ? { conversation, me: { kind: 'ACCOUNT', accountId: actor.accountId } }
        : findInTeams(id, actor.accountId);
    },
    // Opens at once from the list, and stays open when this read fails: somebody may be writing there.
    initialData: () => {
      const conversation = listed(id, actor);
      return conversation && { conversation, me: actor };
    },
    initialDataUpdatedAt: 0,
  });
