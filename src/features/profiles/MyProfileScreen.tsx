import { useQuery } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { RefreshControl, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useIdentityStore } from '#/core/actor';
import { errorText } from '#/core/errors';
import { queryClient } from '#/core/query';
import { useSessionStore } from '#/core/session';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { PullToRefresh } from '#/ui/PullToRefresh';
import { RoundButton } from '#/ui/RoundButton';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { showToast } from '#/ui/toast';
import { spacing, webContentMaxWidth } from '#/ui/tokens';
import { OwnPostList } from './components/OwnPostList';
import { ProfileActions } from './components/ProfileActions';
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
      {/* Signing in again is the cure for some of what can fail here. */}
      {query.error && <SignOutButton style={styles.centred} />}
    </Screen>
  );
}

function ProfilePage({ profile }: { profile: Profile }) {
  const colors = useColors();
  const insets = useSafeAreaInsets();
  const { t } = useTranslation(['pages', 'common']);
  const isPageActive = useIdentityStore(({ active }) => active.type === 'PAGE');
  const { accountId } = profile;
  const subscribed = useIsFocused();
  const counts = useQuery({ ...ownCountsQuery(accountId), subscribed });
  const posts = useQuery({ ...ownPostsQuery(accountId), subscribed });

  const [refreshing, setRefreshing] = useState(false);
  const refresh = async () => {
    setRefreshing(true);
    const { queryKey } = ownProfileQuery(accountId);
    await queryClient
      .refetchQueries({ queryKey }, { throwOnError: true })
      .catch((error) => showToast(errorText(error), 'danger'));
    setRefreshing(false);
  };

  return (
    <View style={[styles.fill, { backgroundColor: colors.background }]}>
      <PullToRefresh onRefresh={refresh} refreshing={refreshing}>
        <ScrollView
          contentContainerStyle={[styles.page, { paddingBottom: insets.bottom + spacing.xxl }]}
          refreshControl={
            <RefreshControl
              refreshing={refreshing}
              onRefresh={refresh}
              tintColor={colors.primary}
              colors={[colors.primary]}
              progressBackgroundColor={colors.surface}
            />
          }
        >
          <ProfileHeader profile={profile} counts={counts.data} />
          <View style={styles.content}>
            <ProfileActions isPageActive={isPageActive} />
            <Txt heading={2} weight="semibold">
              {t('myProfile.postsSectionTitle')}
            </Txt>
            <Loaded query={posts}>{(own) => <OwnPostList posts={own} />}</Loaded>
          </View>
        </ScrollView>
      </PullToRefresh>
      <RoundButton
        icon="arrow-back"
        label={t('common:back')}
        onPress={goBack}
        style={{ top: insets.top + spacing.xs, left: spacing.md }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  centred: { alignSelf: 'center' },
  page: { width: '100%', maxWidth: webContentMaxWidth, alignSelf: 'center' },
  content: { gap: spacing.md, paddingHorizontal: spacing.md, paddingTop: spacing.lg },
});
