import { useQuery } from '@tanstack/react-query';
import { router, useNavigation } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { FlatList, StyleSheet, View } from 'react-native';
import { ForActor } from '#/core/ForActor';
import { Button } from '#/ui/Button';
import { ListRow } from '#/ui/ListRow';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { RelativeTime } from '#/ui/RelativeTime';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { answerRequest, type ContactRequest, requestsQuery } from './requests';

/** Who asks to write to the person, or to be their friend: theirs also while they act as a Page. */
export function RequestsScreen() {
  const { t } = useTranslation('messaging');
  return (
    <Screen
      title={t('requests.title')}
      onBack={() => goBackOr('/(app)/(messages)/messages')}
      scrollable={false}
    >
      <ForActor>{({ accountId }) => <RequestList accountId={accountId} />}</ForActor>
    </Screen>
  );
}

function RequestList({ accountId }: { accountId: string }) {
  const { t } = useTranslation('messaging');
  const query = useQuery(requestsQuery(accountId));
  const [given, setGiven] = useState<{ id: string; accept: boolean }>();
  const navigation = useNavigation();
  const answer = useAction(
    async (request: ContactRequest, accept: boolean) => {
      setGiven({ id: request.id, accept });
      const id = await answerRequest(accountId, request, accept);
      if (id && navigation.isFocused()) {
        router.replace({ pathname: '/(app)/(messages)/[id]', params: { id } });
      }
    },
    { toast: true, settles: true },
  );
  return (
    <Loaded query={query}>
      {(requests) => (
        <FlatList
          data={requests}
          keyExtractor={({ id }) => id}
          contentContainerStyle={styles.list}
          ListEmptyComponent={<EmptyState icon="mail-open-outline" title={t('requests.empty')} />}
          renderItem={({ item }) => (
            <RequestRow
              request={item}
              busy={answer.busy}
              given={answer.busy && given?.id === item.id ? given.accept : undefined}
              onAnswer={answer.run}
            />
          )}
        />
      )}
    </Loaded>
  );
}

function RequestRow({
  request,
  busy,
  given,
  onAnswer,
}: {
  request: ContactRequest;
  busy: boolean;
  /** The answer that is under way. */
  given?: boolean;
  onAnswer: (request: ContactRequest, accept: boolean) => void;
}) {
  const { t } = useTranslation('messaging');
  const { from, from_account_id: id } = request;
  const name = from?.name ?? t('requests.fallbackName');
  return (
    <View style={styles.request}>
      <ListRow
        title={name}
        subtitle={request.kind === 'friend' ? t('requests.friendRequestBadge') : undefined}
        avatar={{ name, uri: from?.avatarUrl, seed: id, size: 48 }}
        trailing={<RelativeTime iso={request.created_at} />}
        onPress={() => router.push({ pathname: '/(app)/account/[id]', params: { id } })}
      />
      <View style={styles.answers}>
        <Button
          compact
          kind="secondary"
          title={t('requests.decline')}
          busy={given === false}
          disabled={busy}
          onPress={() => onAnswer(request, false)}
          style={styles.answer}
        />
        <Button
          compact
          title={t('requests.accept')}
          busy={given === true}
          disabled={busy}
          onPress={() => onAnswer(request, true)}
          style={styles.answer}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  list: {
    flexGrow: 1,
    paddingHorizontal: spacing.md,
    paddingTop: spacing.sm,
    paddingBottom: spacing.lg,
  },
  request: { paddingBottom: spacing.md },
  answers: { flexDirection: 'row', gap: spacing.sm, paddingLeft: 60 },
  answer: { flex: 1 },
});
