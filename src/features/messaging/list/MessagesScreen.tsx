import { useInfiniteQuery, useQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { ActiveActor } from '#/core/actor';
import { authorsQuery } from '#/core/authors';
import { ForActor } from '#/core/ForActor';
import { useRealtimeRefresh } from '#/core/realtime';
import { Button } from '#/ui/Button';
import { IconButton } from '#/ui/IconButton';
import { goBackOr } from '#/ui/navigation';
import { PagedList } from '#/ui/PagedList';
import { Screen } from '#/ui/Screen';
import { SearchField } from '#/ui/SearchField';
import { EmptyState } from '#/ui/states';
import { useColors } from '#/ui/theme';
import { cardShadow, radius, spacing } from '#/ui/tokens';
import { useSettled } from '#/ui/use-settled';
import { type Conversation, conversationsQuery, counterpartOf } from '../conversations';
import { requestCountQuery } from '../requests/requests';
import { ConversationMenu } from './ConversationMenu';
import { ConversationRow } from './ConversationRow';
import { RequestsRow } from './RequestsRow';

const openNew = () => router.push('/(app)/(messages)/new');

export function MessagesScreen() {
  const { t } = useTranslation('messaging');
  return (
    <Screen
      title={t('list.title')}
      onBack={() => goBackOr('/(app)/(feed)')}
      trailing={
        <IconButton icon="create-outline" label={t('list.newConversation')} onPress={openNew} />
      }
      scrollable={false}
    >
      <ForActor>{(actor) => <Inbox actor={actor} />}</ForActor>
    </Screen>
  );
}

function Inbox({ actor }: { actor: ActiveActor }) {
  const colors = useColors();
  const insets = useSafeAreaInsets();
  const { t } = useTranslation('messaging');
  const { accountId } = actor;
  const [typed, setTyped] = useState('');
  const search = useSettled(typed.trim());
  const [chosen, setChosen] = useState<Conversation | null>(null);

  const query = useInfiniteQuery({
    ...conversationsQuery(actor, search),
    placeholderData: (last) => last,
  });
  const conversations = query.data?.pages.flat() ?? [];
  const { data: authors = {} } = useQuery(
    authorsQuery(conversations.flatMap((conversation) => counterpartOf(conversation) ?? [])),
  );
  const requests = useQuery(requestCountQuery(accountId));
  useRealtimeRefresh(
    'messages-list',
    [
      { table: 'messages' },
      { table: 'conversation_members', filter: `account_id=eq.${accountId}` },
      { table: 'message_requests', filter: `to_account_id=eq.${accountId}` },
      { table: 'friendships' },
    ],
    () => {
      void query.refetch();
      void requests.refetch();
    },
  );

  const empty = search ? (
    <EmptyState icon="search" title={t('list.noSearchResults')} />
  ) : (
    <EmptyState icon="chatbubbles-outline" title={t('list.empty')}>
      <Button title={t('list.newConversation')} onPress={openNew} />
    </EmptyState>
  );
  return (
    <>
      <View style={styles.top}>
        <SearchField
          value={typed}
          onChange={setTyped}
          placeholder={t('list.searchPlaceholder')}
          aria-label={t('list.searchAccessibilityLabel')}
        />
        {actor.kind === 'ACCOUNT' && <RequestsRow count={requests.data ?? 0} />}
      </View>
      <PagedList
        query={query}
        items={conversations}
        keyOf={({ id }) => id}
        renderItem={(conversation) => (
          <ConversationRow
            conversation={conversation}
            authors={authors}
            onLongPress={() => setChosen(conversation)}
          />
        )}
        empty={empty}
        inset={spacing.sm}
        bottomRoom={insets.bottom + FLOATING_SIZE + spacing.xl}
      />
      {conversations.length > 0 && (
        <IconButton
          icon="add"
          label={t('list.newConversation')}
          color="primaryContrast"
          onPress={openNew}
          style={[
            styles.floating,
            { backgroundColor: colors.primary, bottom: insets.bottom + spacing.md },
          ]}
        />
      )}
      <ConversationMenu actor={actor} conversation={chosen} onClose={() => setChosen(null)} />
    </>
  );
}

const FLOATING_SIZE = 56;

const styles = StyleSheet.create({
  top: { padding: spacing.md, paddingBottom: spacing.xs, gap: spacing.xs },
  floating: {
    position: 'absolute',
    right: spacing.md,
    width: FLOATING_SIZE,
    height: FLOATING_SIZE,
    borderRadius: radius.full,
    ...cardShadow,
  },
});
