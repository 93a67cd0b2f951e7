import { useQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ActiveActor } from '#/core/actor';
import { authorRoute } from '#/core/author-route';
import { authorsQuery } from '#/core/authors';
import { errorText } from '#/core/errors';
import { ReactionPicker } from '#/features/reactions/ReactionPicker';
import { PremiumBadge } from '#/ui/badges';
import { CenteredContainer } from '#/ui/CenteredContainer';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { KeyboardAvoidingScreen } from '#/ui/KeyboardAvoidingScreen';
import { Loaded } from '#/ui/Loaded';
import { PhotoViewer } from '#/ui/PhotoViewer';
import { ScreenHeader } from '#/ui/ScreenHeader';
import { useColors } from '#/ui/theme';
import { spacing } from '#/ui/tokens';
import { ConversationPicture } from '../ConversationPicture';
import { type Conversation, counterpartOf } from '../conversations';
import { useConversationLook } from '../use-conversation-look';
import { Composer } from './components/Composer';
import { MessageDetails } from './components/MessageDetails';
import { MessageList, type MessageListHandle } from './components/MessageList';
import { MessageMenu } from './components/MessageMenu';
import type { Message } from './messages';
import { useThread } from './use-thread';

/** What lies over the thread, and for which message. */
interface Opened {
  what: 'menu' | 'reactions' | 'details' | 'photo';
  message: Message;
}

export function ThreadView({
  conversation,
  me,
  onBack,
}: {
  conversation: Conversation;
  me: ActiveActor;
  onBack: () => void;
}) {
  const colors = useColors();
  const other = counterpartOf(conversation);
  const { data: authors = {} } = useQuery(authorsQuery(other ? [other] : []));
  const look = useConversationLook(conversation, authors);
  const thread = useThread(conversation.id, me);
  const list = useRef<MessageListHandle>(null);
  const [replyTo, setReplyTo] = useState<Message | null>(null);
  const [opened, setOpened] = useState<Opened | null>(null);
  const close = () => setOpened(null);
  const route = look.ref && authorRoute(look.ref);

  const messages = (
    <MessageList
      ref={list}
      conversation={conversation}
      me={me}
      look={look}
      items={thread.items}
      hasOlder={thread.hasOlder}
      onOpen={(what, message) => setOpened({ what, message })}
    />
  );

  return (
    <KeyboardAvoidingScreen style={{ backgroundColor: colors.background }}>
      <ScreenHeader
        title={look.name}
        picture={<ConversationPicture look={look} size={32} />}
        badge={look.isPremium && <PremiumBadge />}
        onPressTitle={route ? () => router.push(route) : undefined}
        onBack={onBack}
      />
      <CenteredContainer scrollable={false}>
        <View style={styles.fill}>
          {thread.items.length > 0 ? (
            messages
          ) : (
            <Loaded query={thread.query}>{() => messages}</Loaded>
          )}
        </View>
        <ErrorTooltip
          message={
            thread.query.error && thread.items.length > 0 ? errorText(thread.query.error) : null
          }
          style={styles.error}
        />
        <Composer
          conversationId={conversation.id}
          me={me}
          otherName={look.name}
          replyTo={replyTo}
          onCancelReply={() => setReplyTo(null)}
          onSent={() => {
            setReplyTo(null);
            list.current?.scrollToEnd();
          }}
        />
      </CenteredContainer>

      <MessageMenu
        conversationId={conversation.id}
        me={me}
        message={opened?.what === 'menu' ? opened.message : null}
        onReact={thread.react}
        onReply={setReplyTo}
        onDetails={(message) => setOpened({ what: 'details', message })}
        onClose={close}
      />
      <ReactionPicker
        visible={opened?.what === 'reactions'}
        onClose={close}
        onSelect={(kind) => {
          if (opened) void thread.react(opened.message, kind);
          close();
        }}
      />
      <MessageDetails
        me={me}
        message={opened?.what === 'details' ? opened.message : null}
        onClose={close}
      />
      <PhotoViewer
        visible={opened?.what === 'photo'}
        photos={
          opened?.message.attachment_url
            ? [
                {
                  id: null,
                  url: opened.message.attachment_url,
                  moderationAction: opened.message.attachment_moderation_action ?? undefined,
                },
              ]
            : []
        }
        onClose={close}
      />
    </KeyboardAvoidingScreen>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  error: { marginHorizontal: spacing.md, marginBottom: spacing.sm },
});
