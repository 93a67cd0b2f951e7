import { focusManager, useQuery } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { useEffect, useRef, useSyncExternalStore } from 'react';
import type { ActiveActor } from '#/core/actor';
import { errorText } from '#/core/errors';
import { queryClient } from '#/core/query';
import { useRealtimeRefresh } from '#/core/realtime';
import type { PostReaction } from '#/features/reactions/reaction-kinds';
import { toggleReaction } from '#/features/reactions/reactions';
import { showToast } from '#/ui/toast';
import { withReaction } from './message-reactions';
import { changeMessage, type Message, markConversationRead, threadQuery } from './messages';
import { isHeldUp, type Outgoing, restoreOutbox, useOutbox } from './outbox';

/** A message as the list shows it. */
export interface ThreadItem {
  message: Message;
  /** Not known to have arrived yet. */
  outgoing?: Outgoing;
  /** Says why it was not sent. Of several that wait for the network, only the last one does. */
  hasNote: boolean;
  /** The next one is somebody else's, or there is none. */
  endsGroup: boolean;
}

function asMessage(outgoing: Outgoing, messages: Message[]): Message {
  const { sender, replyToId } = outgoing;
  return {
    id: outgoing.id,
    sender_account_id: sender.kind === 'ACCOUNT' ? sender.accountId : null,
    sender_page_id: sender.kind === 'PAGE' ? sender.pageId : null,
    type: outgoing.photo ? 'IMAGE' : 'TEXT',
    body: outgoing.body || null,
    attachment_url: outgoing.photo?.uri ?? null,
    attachment_moderation_action: null,
    source_product_id: null,
    source_post_id: null,
    source_order_id: null,
    forwarded: false,
    created_at: outgoing.written_at,
    reply_to_id: replyToId ?? null,
    reply: messages.find(({ id }) => id === replyToId) ?? null,
    reactions: {},
    my_reaction: null,
  };
}

function toItems(messages: Message[], outgoing: Outgoing[]): ThreadItem[] {
  const arrived = new Set(messages.map(({ id }) => id));
  const all: Omit<ThreadItem, 'endsGroup' | 'hasNote'>[] = [
    ...messages.map((message) => ({ message })),
    ...outgoing
      .filter(({ id }) => !arrived.has(id))
      .map((one) => ({ message: asMessage(one, messages), outgoing: one })),
  ];
  return all.map((item, i) => {
    const { message: next, outgoing: nextOutgoing } = all[i + 1] ?? {};
    const endsGroup =
      next?.sender_account_id !== item.message.sender_account_id ||
      next?.sender_page_id !== item.message.sender_page_id;
    const hasNote =
      item.outgoing?.state === 'failed' &&
      !(isHeldUp(item.outgoing) && nextOutgoing && isHeldUp(nextOutgoing));
    return { ...item, endsGroup, hasNote };
  });
}

const useIsInFront = () =>
  useSyncExternalStore(
    (listener) => focusManager.subscribe(listener),
    () => focusManager.isFocused(),
  );

/** The messages of a conversation, live, with what is still on its way. What is looked at gets read. */
export function useThread(conversationId: string, me: ActiveActor) {
  const options = threadQuery(conversationId, me);
  const query = useQuery(options);
  const messages = query.data?.messages ?? [];
  const outgoing = useOutbox((state) => state.outgoing).filter(
    (message) => message.conversationId === conversationId,
  );
  useRealtimeRefresh(
    'thread',
    [{ table: 'messages', filter: `conversation_id=eq.${conversationId}` }],
    () => query.refetch(),
  );
  useEffect(() => void restoreOutbox(me.accountId), [me.accountId]);

  const isFocused = useIsFocused();
  const isInFront = useIsInFront();
  const isLookedAt = isFocused && isInFront;
  // biome-ignore lint/correctness/useExhaustiveDependencies: another first or last message means that there is something to mark
  useEffect(() => {
    if (!isLookedAt || !query.isSuccess) return;
    // After a failure, the next message or visit marks these as read, too.
    markConversationRead(conversationId, me, messages).catch(() => undefined);
  }, [isLookedAt, query.isSuccess, messages[0]?.id, messages.at(-1)?.id]);

  const unsaved = useRef(0);
  const react = async ({ id, my_reaction: mine }: Message, kind: PostReaction) => {
    unsaved.current += 1;
    // The result of a load that is under way would undo this reaction on the screen.
    await queryClient.cancelQueries(options);
    changeMessage(conversationId, me, id, (message) => withReaction(message, kind));
    try {
      await toggleReaction('message', id, me, kind, mine);
    } catch (error) {
      showToast(errorText(error), 'danger');
    }
    unsaved.current -= 1;
    // A message that came meanwhile has had the thread read, perhaps without these reactions.
    if (unsaved.current === 0) void queryClient.invalidateQueries(options);
  };

  return { query, items: toItems(messages, outgoing), hasOlder: !!query.data?.hasOlder, react };
}
