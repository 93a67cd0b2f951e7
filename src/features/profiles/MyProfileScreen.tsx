import { useQuery } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useIdentityStore } from '#/core/actor';
import { queryClient } from '#/core/query';
import { useSessionStore } from '#/core/session';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { OwnPostList } from './components/OwnPostList';
import { ProfileActions } from './components/ProfileActions';
import { ProfileFrame } from './components/ProfileFrame';
import { ProfileHeader } from './components/ProfileHeader';
import { SignOutButton } from './components/SignOutButton';
import { ownPostsQuery } from './own-posts';
import { ownCountsQuery, ownProfileQuery, type Profile } from './own-profile';

const goBack = () => goBackOr('/(app)/(feed)');

/** The signed-in person's own profile, also while they act as a Page. */
export function MyProfileScreen() {
  const accountId = useSessionStore((state) => state.session?.user.id);
  return accountId && <MyProfile accountId={accountId} />;
}

function MyProfile({ accountId }: { accountId: string }) {
  const { t } = useTranslation(['pages', 'feed']);
  // Coming back to the screen reads it again.
  const subscribed = useIsFocused();
  const query = useQuery({ ...ownProfileQuery(accountId), subscribed });
  if (query.data) return <ProfilePage profile={query.data} />;
  return (
    <Screen title={t('feed:main.profile')} onBack={goBack}>
      <Loaded query={query}>
        {() => (
          <EmptyState icon="person-outline" title={t('myProfile.notFound')}>
            <SignOutButton title={t('myProfile.notFoundSignInButton')} />
          </EmptyState>
        )}
      </Loaded>
      {/* Signing in again solves some of the possible errors. */}
      {query.error && <SignOutButton style={styles.centred} />}
    </Screen>
  );
}

function ProfilePage({ profile }: { profile: Profile }) {
  const { t } = useTranslation('pages');
  const isPageActive = useIdentityStore(({ active }) => active.type === 'PAGE');
  const { accountId } = profile;
  const subscribed = useIsFocused();
  const counts = useQuery({ ...ownCountsQuery(accountId), subscribed });
  const posts = useQuery({ ...ownPostsQuery(accountId), subscribed });
  const refresh = () => {
    const options = { throwOnError: true };
    return Promise.all([
      queryClient.refetchQueries(ownProfileQuery(accountId), options),
      queryClient.refetchQueries(ownPostsQuery(accountId), options),
    ]);
  };
  return (
    <ProfileFrame onBack={goBack} onRefresh={refresh}>
      <ProfileHeader profile={profile} counts={counts.data} />
      <View style={styles.content}>
        <ProfileActions isPageActive={isPageActive} />
        <Txt heading={2} weight="semibold">
          {t('myProfile.postsSectionTitle')}
        </Txt>
        <Loaded query={posts}>{(own) => <OwnPostList posts={own} />}</Loaded>
      </View>
    </ProfileFrame>
  );
}

const styles = StyleSheet.create({
  centred: { alignSelf: 'center' },
  content: { gap: spacing.md, paddingHorizontal: spacing.md, paddingTop: spacing.lg },
});
