/*
 * Lists the friends of one account through an infinite query. The screen settles whose friends are
 * meant, from the route or the session, and the inner list reads the pages and flattens them into
 * rows. An empty list tells apart a person without friends and one whose list is restricted.
 */
import { useInfiniteQuery } from '@tanstack/react-query';
import { useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { authorKey } from '#/core/authors';
import { useAccountId } from '#/core/session';
import { goBackOr } from '#/ui/navigation';
import { PagedList } from '#/ui/PagedList';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { AuthorRow } from '../components/AuthorRow';
import { friendsQuery } from './friends';

/** The friends of an account; of the signed-in one, when none is named. */
export function FriendsScreen() {
  const { t } = useTranslation('pages');
  const { accountId } = useLocalSearchParams<{ accountId?: string }>();
  const ownId = useAccountId();
  // An empty route parameter also falls back to the own account. While neither id exists, no list
  // is mounted, so no query runs.
  const id = accountId || ownId;
  return (
    <Screen
      title={t('friendsList.title')}
      onBack={() =>
        goBackOr(
          accountId
            ? { pathname: '/(app)/account/[id]', params: { id: accountId } }
            : '/(app)/(me)/profile',
        )
      }
      scrollable={false}
    >
      {id && <FriendsList key={id} accountId={id} />}
    </Screen>
  );
}

function FriendsList({ accountId }: { accountId: string }) {
  const { t } = useTranslation('pages');
  const query = useInfiniteQuery(friendsQuery(accountId));
  // Undefined until the first page has arrived. It only picks the text for an empty list, so the
  // first page is enough.
  const isRestricted = query.data?.pages[0]?.restricted;
  return (
    <PagedList
      query={query}
      items={query.data?.pages.flatMap(({ friends }) => friends) ?? []}
      keyOf={({ ref }) => authorKey(ref)}
      renderItem={({ ref, author }) => <AuthorRow of={ref} author={author} />}
      empty={
        isRestricted ? (
          <EmptyState icon="lock-closed-outline" title={t('friendsList.restricted')} />
        ) : (
          <EmptyState icon="people-outline" title={t('friendsList.empty')} />
        )
      }
    />
  );
}
