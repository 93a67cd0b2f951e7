/*
 * Draws a thread as a list that starts at its newest message. Each item becomes a MessageRow,
 * which gets the conversation, actor, look and onOpen handed through unchanged, so a press inside
 * a row ends up with the list's caller. The header button puts an older page into the query cache.
 */
import { FlashList, type FlashListRef } from '@shopify/flash-list';
import { type Ref, useImperativeHandle, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import type { ActiveActor } from '#/core/actor';
import { Button } from '#/ui/Button';
import { ListCell } from '#/ui/list-cell';
import { EmptyState } from '#/ui/states';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import type { Conversation } from '../../conversations';
import type { ConversationLook } from '../../use-conversation-look';
import { loadOlderMessages, type Message } from '../messages';
import type { ThreadItem } from '../use-thread';
import { MessageRow } from './MessageRow';

/** Scrolls again after these delays: the list, the message and its photo get their heights one by one. */
const SETTLING_MS = [50, 200, 500];

export interface MessageListHandle {
  scrollToEnd: () => void;
}

export interface MessageListProps {
  conversation: Conversation;
  me: ActiveActor;
  look: ConversationLook;
  /**
   * A row only reports what was asked for and on which message; showing it is up to whoever
   * renders the list.
   */
  onOpen: (what: 'menu' | 'reactions' | 'photo', message: Message) => void;
}

/**
 * A conversation from its end. New messages come into view for whoever is there; who reads further up
 * stays where they are, also when older ones are added above.
 */
export function MessageList({
  items,
  hasOlder,
  ref,
  ...row
}: MessageListProps & {
  items: ThreadItem[];
  hasOlder: boolean;
  ref: Ref<MessageListHandle>;
}) {
  const { t } = useTranslation('messaging');
  const list = useRef<FlashListRef<ThreadItem>>(null);
  useImperativeHandle(ref, () => ({
    // Returns at once and jumps at 50, 200 and 500 ms. Each timer reads the ref when it fires, so
    // one that fires after the list is gone finds null and does nothing.
    scrollToEnd: () => {
      for (const delay of SETTLING_MS) {
        setTimeout(() => list.current?.scrollToEnd({ animated: false }), delay);
      }
    },
  }));
  // Gives no messages back: loadOlderMessages writes them in front of the cached ones, so they can
  // reach the list only through its items.
  const older = useAction(() => loadOlderMessages(row.conversation.id, row.me), { toast: true });
  return (
    <FlashList
      ref={list}
      data={items}
      keyExtractor={({ message }) => message.id}
      CellRendererComponent={ListCell}
      renderItem={({ item }) => <MessageRow item={item} {...row} />}
      maintainVisibleContentPosition={{
        startRenderingFromBottom: true,
        autoscrollToBottomThreshold: 0.2,
      }}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={{ paddingHorizontal: spacing.md, paddingVertical: spacing.sm }}
      ListHeaderComponent={
        hasOlder ? (
          <Button
            compact
            kind="ghost"
            title={t('thread.loadOlderButton')}
            busy={older.busy}
            onPress={older.run}
          />
        ) : null
      }
      ListEmptyComponent={<EmptyState icon="chatbubble-outline" title={t('thread.empty')} />}
    />
  );
}
