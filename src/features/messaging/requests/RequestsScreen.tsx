import { useQuery } from '@tanstack/react-query';
import { router, useNavigation } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { FlatList, StyleSheet, View } from 'react-native';
import { ForActor } from '#/core/ForActor';
import { Button } from '#/ui/Button';
import { ListRow } from '#/ui/ListRow';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { RelativeTime } from '#/ui/RelativeTime';
import { RestingRows } from '#/ui/resting-rows';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { spacing } from '#/ui/tokens';
import { useRowActions } from '#/ui/use-row-actions';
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
  const navigation = useNavigation();
  const actions = useRowActions();
  const answer = (request: ContactRequest, accept: boolean) =>
    actions.run(`${request.id} ${accept}`, async () => {
      const id = await answerRequest(accountId, request, accept);
      if (id && navigation.isFocused()) {
        router.replace({ pathname: '/(app)/(messages)/[id]', params: { id } });
      }
    });
  return (
    <Loaded query={query}>
      {(requests) => (
        <RestingRows rows={requests.map(({ id }) => id)}>
          <FlatList
            data={requests}
            keyExtractor={({ id }) => id}
            contentContainerStyle={styles.list}
            ListEmptyComponent={<EmptyState icon="mail-open-outline" title={t('requests.empty')} />}
            renderItem={({ item }) => (
              <RequestRow
                request={item}
                given={[true, false].find((accept) => actions.isBusy(`${item.id} ${accept}`))}
                onAnswer={answer}
              />
            )}
          />
        </RestingRows>
      )}
    </Loaded>
  );
}

function RequestRow({
  request,
  given,
  onAnswer,
}: {
  request: ContactRequest;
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
          removesRow
          busy={given === false}
          disabled={given !== undefined}
          onPress={() => onAnswer(request, false)}
          style={styles.answer}
        />
        <Button
          compact
          title={t('requests.accept')}
          removesRow
          busy={given === true}
          disabled={given !== undefined}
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
