import { useInfiniteQuery, useQuery } from '@tanstack/react-query';
import { randomUUID } from 'expo-crypto';
import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import type { ActiveActor } from '#/core/actor';
import { type AuthorDirectory, authorsQuery } from '#/core/authors';
import type { Row } from '#/core/database.gen';
import { ForActor } from '#/core/ForActor';
import { Icon } from '#/ui/Icon';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { PagedList } from '#/ui/PagedList';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { ConversationPicture } from './ConversationPicture';
import { allConversationsQuery, type Conversation, counterpartOf } from './conversations';
import { sendMessage } from './send';
import { messageQuery } from './thread/messages';
import { useConversationLook } from './use-conversation-look';

export function ForwardScreen() {
  const { t } = useTranslation('messaging');
  const { messageId } = useLocalSearchParams<{ messageId?: string }>();
  return (
    <Screen
      title={t('thread.forward.title')}
      onBack={() => goBackOr('/(app)/(messages)/messages')}
      scrollable={false}
    >
      <ForActor>{(actor) => <Message actor={actor} messageId={messageId ?? ''} />}</ForActor>
    </Screen>
  );
}

type Source = Pick<Row<'messages'>, 'conversation_id' | 'type' | 'body' | 'attachment_url'>;

function Message({ actor, messageId }: { actor: ActiveActor; messageId: string }) {
  const { t } = useTranslation('messaging');
  const query = useQuery(messageQuery(messageId));
  return (
    <Loaded query={query}>
      {(source) =>
        source ? (
          <Targets actor={actor} source={source} />
        ) : (
          <EmptyState icon="trash-outline" title={t('thread.repliedMessageDeleted')} />
        )
      }
    </Loaded>
  );
}

function Targets({ actor, source }: { actor: ActiveActor; source: Source }) {
  const { t } = useTranslation('messaging');
  const query = useInfiniteQuery(allConversationsQuery(actor));
  const targets = (query.data?.pages.flat() ?? []).filter(
    ({ id }) => id !== source.conversation_id,
  );
  const { data: authors = {} } = useQuery(
    authorsQuery(targets.flatMap((conversation) => counterpartOf(conversation) ?? [])),
  );
  // A copy keeps its id for each target, so that another try after a lost response sends no second one.
  const [ids] = useState(() => new Map<string, string>());
  const [under, setUnder] = useState<string>();
  const [received, setReceived] = useState<string[]>([]);
  const forward = useAction(
    async (conversationId: string) => {
      setUnder(conversationId);
      const id = ids.get(conversationId) ?? randomUUID();
      ids.set(conversationId, id);
      await sendMessage({
        id,
        conversationId,
        type: source.type,
        body: source.body,
        attachmentUrl: source.attachment_url,
        forwarded: true,
        ...(actor.kind === 'PAGE'
          ? { senderPageId: actor.pageId }
          : { senderAccountId: actor.accountId }),
      });
      setReceived((last) => [...last, conversationId]);
    },
    { toast: true },
  );
  return (
    <PagedList
      query={query}
      items={targets}
      keyOf={({ id }) => id}
      empty={<EmptyState icon="chatbubbles-outline" title={t('list.empty')} />}
      renderItem={(target) => (
        <Target
          target={target}
          authors={authors}
          state={
            received.includes(target.id)
              ? 'received'
              : forward.busy && under === target.id
                ? 'sending'
                : 'open'
          }
          disabled={forward.busy}
          onPress={() => forward.run(target.id)}
        />
      )}
    />
  );
}

function Target({
  target,
  authors,
  state,
  disabled,
  onPress,
}: {
  target: Conversation;
  authors: AuthorDirectory;
  state: 'open' | 'sending' | 'received';
  disabled: boolean;
  onPress: () => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('messaging');
  const look = useConversationLook(target, authors);
  return (
    <Tap disabled={disabled || state === 'received'} onPress={onPress} style={styles.target}>
      <View aria-hidden>
        <ConversationPicture look={look} size={44} />
      </View>
      <Txt weight="medium" numberOfLines={1} style={styles.name}>
        {look.name}
      </Txt>
      {state === 'open' && <Icon name="arrow-redo" size={iconSize.md} color={colors.primary} />}
      {state === 'sending' && (
        <ActivityIndicator aria-label={t('common:loading')} color={colors.primary} />
      )}
      {state === 'received' && (
        <Txt size="sm" color="success">
          {t('thread.forward.sentConfirmation')}
        </Txt>
      )}
    </Tap>
  );
}

const styles = StyleSheet.create({
  target: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 64 },
  name: { flex: 1 },
});
