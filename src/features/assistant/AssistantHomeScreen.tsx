/*
 * Lists the past conversations of the acting account or page, and leads into a new or an earlier
 * one. The outer component waits for the actor; the inner one derives the owner from it and uses
 * that same owner for reading the list and for deleting. Deleting takes two steps: the trash
 * button only remembers an id, which opens the sheet, and confirming there runs the deletion.
 */
import { useInfiniteQuery } from '@tanstack/react-query';
import { router, useIsFocused } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { type ActiveActor, actorPageId } from '#/core/actor';
import { ForActor } from '#/core/ForActor';
import { Button } from '#/ui/Button';
import { ConfirmDeleteSheet } from '#/ui/ConfirmDeleteSheet';
import { IconButton } from '#/ui/IconButton';
import { goBackOr } from '#/ui/navigation';
import { PagedList } from '#/ui/PagedList';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { ConversationRow } from './components/ConversationRow';
import { conversationsQuery, deleteConversation } from './conversations';

/** Where talking to the assistant begins, or goes on. */
export function AssistantHomeScreen() {
  const { t } = useTranslation('scanner');
  return (
    <Screen
      title={t('assistant.title')}
      onBack={() => goBackOr('/(app)/(scanner)/hub')}
      scrollable={false}
    >
      <ForActor>{(actor) => <Conversations actor={actor} />}</ForActor>
    </Screen>
  );
}

function Conversations({ actor }: { actor: ActiveActor }) {
  const { t } = useTranslation(['scanner', 'common']);
  const pageId = actorPageId(actor);
  const owner = { accountId: actor.accountId, pageId };
  // While another screen covers this one, the query stops updating it; coming back into focus
  // subscribes it again.
  const subscribed = useIsFocused();
  const query = useInfiniteQuery({ ...conversationsQuery(owner), subscribed });
  // The pages become one flat list. It is empty until the first page has come, which also keeps
  // the history heading hidden.
  const conversations = query.data?.pages.flat() ?? [];
  // The id that waits for confirmation, and at the same time what opens the sheet: null means
  // closed.
  const [leaving, setLeaving] = useState<string | null>(null);
  const remove = useAction((id: string) => deleteConversation(owner, id), { toast: true });

  // Absent values are left out of the parameters, not sent as empty ones: open('c1') for page 'p1'
  // passes both ids, and open() without a page passes none, which the chat screen takes as a
  // general new chat.
  const open = (conversationId?: string) =>
    router.push({
      pathname: '/(app)/(scanner)/assistant/chat',
      params: { ...(conversationId && { conversationId }), ...(pageId && { pageId }) },
    });
  // The sheet stays up with its loading state while the deletion runs, and is closed only after
  // the run has resolved. The check of the id on confirming narrows it to a string.
  return (
    <>
      <PagedList
        query={query}
        items={conversations}
        keyOf={({ id }) => id}
        header={
          <View style={styles.head}>
            <Button icon="add" title={t('assistant.newChat')} onPress={() => open()} />
            <Txt size="sm" color="textSecondary">
              {t('assistant.homeHint')}
            </Txt>
            {conversations.length > 0 && (
              <Txt heading={2} weight="bold" style={styles.title}>
                {t('assistant.history')}
              </Txt>
            )}
          </View>
        }
        renderItem={(conversation) => (
          <ConversationRow
            conversation={conversation}
            onPress={() => open(conversation.id)}
            action={
              <IconButton
                icon="trash-outline"
                color="danger"
                label={t('common:delete')}
                onPress={() => setLeaving(conversation.id)}
              />
            }
          />
        )}
        empty={<EmptyState icon="chatbubbles-outline" title={t('assistant.historyEmpty')} />}
      />
      <ConfirmDeleteSheet
        visible={leaving !== null}
        message={t('assistant.deleteConfirm')}
        loading={remove.busy}
        onCancel={() => setLeaving(null)}
        onConfirm={() => leaving && remove.run(leaving).then(() => setLeaving(null))}
      />
    </>
  );
}

const styles = StyleSheet.create({
  head: { gap: spacing.md, paddingTop: spacing.md, paddingBottom: spacing.sm },
  title: { marginTop: spacing.sm },
});
