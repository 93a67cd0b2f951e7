import { type QueryKey, queryOptions } from '@tanstack/react-query';
import { type ActiveActor, actorPageId, idColumns, isOwnedByActor } from '#/core/actor';
import { supabase } from '#/core/client';
import type { Database } from '#/core/database.gen';
import { unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';
import type { PostReaction } from '#/features/reactions/reaction-kinds';
import { joinThread } from './join-thread';
import { sentIn, settleSent } from './outbox';

type MessageRow = Database['public']['Functions']['get_messages']['Returns'][number];

interface Sender {
  sender_account_id: string | null;
  sender_page_id: string | null;
}

export interface Message extends Omit<MessageRow, 'reply' | 'reactions' | 'my_reaction'> {
  /** The message that it replies to; null once that was deleted. */
  reply: (Sender & { body: string | null }) | null;
  reactions: Partial<Record<PostReaction, number>>;
  my_reaction: PostReaction | null;
}

/** What is on the screen of a conversation, the oldest first. */
export interface Thread {
  messages: Message[];
  hasOlder: boolean;
}

const PAGE_SIZE = 15;
/** The most that the backend gives at once. */
const MOST = 200;

/** Also what the person wrote as themselves is their own, whoever they act as. */
export const isOwnMessage = (me: ActiveActor, message: Sender): boolean =>
  message.sender_account_id === me.accountId ||
  isOwnedByActor(me, { pageId: message.sender_page_id, accountId: message.sender_account_id });

async function readMessages(
  conversationId: string,
  pageId: string | null,
  part: { p_before?: string; p_since?: string; p_limit: number },
): Promise<Message[]> {
  const rows = unwrap(
    await supabase.rpc('get_messages', {
      p_conversation_id: conversationId,
      p_page_id: pageId,
      ...part,
    }),
  );
  return (rows as Message[]).toReversed();
}

const shownIn = (queryKey: QueryKey) => queryClient.getQueryData<Thread>(queryKey);

/**
 * The latest messages of a conversation. Read again, it brings all since the oldest that is shown, so
 * that nothing moves below somebody who reads further up.
 */
export const threadQuery = (conversationId: string, me: ActiveActor) => {
  const pageId = actorPageId(me);
  const queryKey = ['thread', conversationId, me.accountId, pageId];
  return queryOptions({
    queryKey,
    queryFn: async (): Promise<Thread> => {
      const shown = shownIn(queryKey);
      const since = shown?.messages[0]?.created_at;
      const limit = since ? MOST : PAGE_SIZE;
      const sent = sentIn(conversationId);
      const messages = await readMessages(conversationId, pageId, {
        p_since: since,
        p_limit: limit,
      });
      settleSent(sent);
      // Older ones may have been added meanwhile.
      return joinThread(shownIn(queryKey), messages, since, limit);
    },
  });
};

export async function loadOlderMessages(conversationId: string, me: ActiveActor): Promise<void> {
  const { queryKey } = threadQuery(conversationId, me);
  const before = shownIn(queryKey)?.messages[0]?.created_at;
  const older = await readMessages(conversationId, actorPageId(me), {
    p_before: before,
    p_limit: PAGE_SIZE,
  });
  queryClient.setQueryData<Thread>(queryKey, (shown) => {
    // The list was begun anew meanwhile.
    if (shown?.messages[0]?.created_at !== before) return shown;
    return {
      messages: [...older, ...(shown?.messages ?? [])],
      hasOlder: older.length === PAGE_SIZE,
    };
  });
}

/** Changes one message on the screen, or takes it off with null. */
export function changeMessage(
  conversationId: string,
  me: ActiveActor,
  id: string,
  change: (message: Message) => Message | null,
): void {
  queryClient.setQueryData<Thread>(
    threadQuery(conversationId, me).queryKey,
    (shown) =>
      shown && {
        ...shown,
        messages: shown.messages.flatMap((message) =>
          message.id === id ? (change(message) ?? []) : message,
        ),
      },
  );
}

const BEFORE_ALL_MESSAGES = '1970-01-01';

/** What is on the screen counts as read, and so does the news of it: also that an empty conversation was begun. */
export async function markConversationRead(
  conversationId: string,
  me: ActiveActor,
  shown: Message[],
): Promise<void> {
  unwrap(
    await supabase.rpc('mark_conversation_read', {
      p_conversation_id: conversationId,
      p_since: shown[0]?.created_at ?? BEFORE_ALL_MESSAGES,
      p_until: shown.at(-1)?.created_at ?? BEFORE_ALL_MESSAGES,
      p_page_id: actorPageId(me),
    }),
  );
  void queryClient.invalidateQueries({ queryKey: ['messages', 'unread'] });
}

/** For everybody, where it is one's own; else for oneself. */
export async function deleteMessage(
  conversationId: string,
  me: ActiveActor,
  message: Message,
): Promise<void> {
  if (isOwnMessage(me, message)) {
    unwrap(await supabase.rpc('delete_message', { p_message_id: message.id }));
  } else {
    const { error } = await supabase
      .from('message_deletions')
      .insert({ message_id: message.id, ...idColumns(me) });
    // Hidden already by an earlier try, whose response was lost.
    if (error && error.code !== '23505') unwrap({ data: null, error });
  }
  changeMessage(conversationId, me, message.id, () => null);
  void queryClient.invalidateQueries({ queryKey: ['thread', conversationId] });
}

/** Who has received and read a message. */
export const receiptsQuery = (messageId: string) =>
  queryOptions({
    queryKey: ['receipts', messageId],
    queryFn: async () =>
      unwrap(await supabase.rpc('get_message_receipts', { p_message_id: messageId })),
    staleTime: 0,
  });

/** One message alone, to be forwarded. */
export const messageQuery = (id: string) =>
  queryOptions({
    queryKey: ['message', id],
    queryFn: async () =>
      unwrap(
        await supabase
          .from('messages')
          .select('conversation_id, type, body, attachment_url')
          .eq('id', id)
          .maybeSingle(),
      ),
  });
