import { useQuery } from '@tanstack/react-query';
import { router, useNavigation } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, FlatList, StyleSheet, View } from 'react-native';
import { type ActiveActor, useIdentityStore } from '#/core/actor';
import { pageRoute } from '#/core/author-route';
import { authorKey, authorsQuery } from '#/core/authors';
import { ForActor } from '#/core/ForActor';
import { pageQuery } from '#/features/pages/page';
import { openPagePlans } from '#/features/pages/plans';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { ListRow } from '#/ui/ListRow';
import { Loaded, QueryError } from '#/ui/Loaded';
import { goBackOr, useMoveOn } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { SearchField } from '#/ui/SearchField';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { useSettled } from '#/ui/use-settled';
import { peopleQuery, startOrRequestConversation, startPageToAccountConversation } from './start';

const MIN_LETTERS = 2;

export function NewConversationScreen() {
  const { t } = useTranslation('messaging');
  return (
    <Screen
      title={t('list.newConversation')}
      onBack={() => goBackOr('/(app)/(messages)/messages')}
      scrollable={false}
    >
      <ForActor>
        {(actor) =>
          actor.kind === 'PAGE' ? (
            <ForPage actor={actor} />
          ) : (
            <PeopleSearch
              actor={actor}
              start={(accountId) => startOrRequestConversation(accountId)}
            />
          )
        }
      </ForActor>
    </Screen>
  );
}

function ForPage({ actor }: { actor: ActiveActor & { kind: 'PAGE' } }) {
  const { pageId } = actor;
  const page = useQuery(pageQuery(pageId));
  return (
    <Loaded query={page}>
      {(found) =>
        (found?.subscription_tier ?? 'FREE') === 'FREE' ? (
          <FreePageNotice pageId={pageId} />
        ) : (
          <PeopleSearch
            actor={actor}
            start={async (accountId) => ({
              kind: 'conversation',
              id: await startPageToAccountConversation(pageId, accountId),
            })}
          />
        )
      }
    </Loaded>
  );
}

function FreePageNotice({ pageId }: { pageId: string }) {
  const { t } = useTranslation('messaging');
  const moveOn = useMoveOn();
  return (
    <EmptyState icon="megaphone-outline" title={t('new.pageBlockedMessage')}>
      <View style={styles.ways}>
        <Button
          title={t('new.pageBlockedBackButton')}
          onPress={() => useIdentityStore.getState().setActive({ type: 'PROFILE' })}
        />
        <Button
          kind="secondary"
          title={t('new.pageBlockedContinueButton')}
          onPress={() => moveOn(pageRoute(pageId))}
        />
        <Button
          kind="secondary"
          icon="star"
          title={t('new.pageBlockedPremiumButton')}
          onPress={() => openPagePlans(pageId)}
        />
      </View>
    </EmptyState>
  );
}

interface Start {
  kind: 'conversation' | 'request';
  id: string;
}

function PeopleSearch({
  actor,
  start,
}: {
  actor: ActiveActor;
  start: (accountId: string) => Promise<Start>;
}) {
  const colors = useColors();
  const { t } = useTranslation('messaging');
  const [typed, setTyped] = useState('');
  const wanted = typed.trim();
  const isEnough = wanted.length >= MIN_LETTERS;
  const settled = useSettled(wanted, 250);
  const search = useQuery({
    ...peopleQuery(settled, actor.accountId),
    enabled: isEnough && settled.length >= MIN_LETTERS,
    placeholderData: (last) => last,
  });
  const people = (isEnough && search.data) || [];
  const { data: authors = {} } = useQuery(
    authorsQuery(people.map(({ account_id }) => ({ authorAccountId: account_id }))),
  );
  const [starting, setStarting] = useState<string>();
  const [asked, setAsked] = useState<string>();
  const navigation = useNavigation();
  const select = useAction(async (accountId: string) => {
    setStarting(accountId);
    const { kind, id } = await start(accountId);
    if (kind === 'request') setAsked(accountId);
    else if (navigation.isFocused())
      router.replace({ pathname: '/(app)/(messages)/[id]', params: { id } });
  });
  const isSearching = isEnough && (wanted !== settled || search.isFetching);

  let nothing = null;
  if (isEnough && !isSearching) {
    nothing = search.error ? (
      <QueryError query={search} />
    ) : (
      <EmptyState icon="search" title={t('new.noResults')} />
    );
  }
  return (
    <>
      <View style={styles.top}>
        <SearchField
          autoFocus
          autoCapitalize="none"
          value={typed}
          onChange={setTyped}
          placeholder={t('new.searchPlaceholder')}
        />
        <ErrorTooltip message={select.error} />
        {isSearching && people.length === 0 && (
          <ActivityIndicator aria-label={t('common:loading')} color={colors.primary} />
        )}
      </View>
      <FlatList
        data={people}
        keyExtractor={({ account_id }) => account_id}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.list}
        ListEmptyComponent={nothing}
        renderItem={({ item: { account_id: id, display_name: name, handle } }) => (
          <ListRow
            title={name}
            subtitle={`@${handle}`}
            avatar={{
              name,
              uri: authors[authorKey({ authorAccountId: id })]?.avatarUrl,
              seed: id,
            }}
            disabled={select.busy || asked === id}
            onPress={() => select.run(id)}
            trailing={
              asked === id ? (
                <Txt size="sm" color="textSecondary">
                  {t('new.requestSent')}
                </Txt>
              ) : select.busy && starting === id ? (
                <ActivityIndicator color={colors.primary} />
              ) : undefined
            }
          />
        )}
      />
    </>
  );
}

const styles = StyleSheet.create({
  top: { padding: spacing.md, gap: spacing.md },
  list: { flexGrow: 1, paddingHorizontal: spacing.md, paddingBottom: spacing.lg },
  ways: { alignSelf: 'stretch', gap: spacing.sm },
});
