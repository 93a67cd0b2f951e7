import { useQuery } from '@tanstack/react-query';
import { Redirect, useIsFocused, useLocalSearchParams } from 'expo-router';
import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { type ActiveActor, useActiveActor } from '#/core/actor';
import { isId } from '#/core/ids';
import { queryClient } from '#/core/query';
import { reportProbe } from '#/core/security-probe';
import { Button } from '#/ui/Button';
import type { IconName } from '#/ui/Icon';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { spacing } from '#/ui/tokens';
import { authorPostsQuery } from '../author-posts';
import { publicBeautyProfileQuery } from '../beauty/beauty-profile';
import { PublicBeautyCard } from '../beauty/PublicBeautyCard';
import { PostsSection } from '../components/PostsSection';
import { ProfileFrame } from '../components/ProfileFrame';
import { ProfileHeader } from '../components/ProfileHeader';
import { ProfileSkeleton } from '../components/ProfileSkeleton';
import { ProfileTabs } from '../components/ProfileTabs';
import { VisitorMenu } from '../components/VisitorMenu';
import { friendshipQuery } from '../friends/friends';
import { type Profile, profileCountsQuery, profileQuery } from '../profile';
import { refreshShown } from '../refresh';
import { Relationship } from './Relationship';

const goBack = () => goBackOr('/(app)/(feed)');

/** Another person's profile. */
export function AccountProfileScreen() {
  const { id = '' } = useLocalSearchParams<{ id: string }>();
  const actor = useActiveActor();
  if (!actor) return null;
  if (id === actor.accountId) return <Redirect href="/(app)/(me)/profile" />;
  return <AccountProfile key={id} accountId={id} actor={actor} />;
}

function AccountProfile({ accountId, actor }: { accountId: string; actor: ActiveActor }) {
  const { t } = useTranslation('pages');
  const query = useQuery({ ...profileQuery(accountId), subscribed: useIsFocused() });
  const [isBlocked, setBlocked] = useState(false);
  usePrefetch(actor.accountId, accountId);
  const isMissing = query.data === null;
  useEffect(() => {
    if (isMissing) reportProbe('account', accountId);
  }, [isMissing, accountId]);

  if (isBlocked) return <Unavailable icon="ban-outline" text={t('accountProfile.blockedNotice')} />;
  if (isMissing || query.data?.is_deleted) {
    return <Unavailable icon="person-outline" text={t('accountProfile.notFound')} />;
  }
  if (query.isPending) return <ProfileSkeleton onBack={goBack} onRefresh={query.refetch} />;
  if (!query.data) {
    return (
      <Screen onBack={goBack}>
        <Loaded query={query}>{() => null}</Loaded>
      </Screen>
    );
  }
  return <ProfilePage profile={query.data} actor={actor} onBlocked={() => setBlocked(true)} />;
}

/** Reads what the profile shows side by side with the profile itself. */
function usePrefetch(ownId: string, accountId: string) {
  useEffect(() => {
    if (!isId(accountId)) return;
    void queryClient.prefetchQuery(profileCountsQuery(accountId));
    void queryClient.prefetchQuery(friendshipQuery(ownId, accountId));
    void queryClient.prefetchQuery(publicBeautyProfileQuery(accountId));
    void queryClient.prefetchQuery(authorPostsQuery({ authorAccountId: accountId }));
  }, [ownId, accountId]);
}

function Unavailable({ icon, text }: { icon: IconName; text: string }) {
  const { t } = useTranslation('common');
  return (
    <Screen>
      <EmptyState icon={icon} heading={1} title={text}>
        <Button kind="ghost" title={t('back')} onPress={goBack} />
      </EmptyState>
    </Screen>
  );
}

function ProfilePage({
  profile,
  actor,
  onBlocked,
}: {
  profile: Profile;
  actor: ActiveActor;
  onBlocked: () => void;
}) {
  const { t } = useTranslation('pages');
  const { account_id: accountId } = profile;
  const target = { authorAccountId: accountId };
  const { data: counts } = useQuery({
    ...profileCountsQuery(accountId),
    subscribed: useIsFocused(),
  });
  return (
    <ProfileFrame
      onBack={goBack}
      onRefresh={() => refreshShown(accountId)}
      floating={<VisitorMenu target={target} actor={actor} onBlocked={onBlocked} />}
    >
      <ProfileHeader profile={profile} counts={counts} />
      <View style={styles.content}>
        <Relationship accountId={accountId} actor={actor} />
        <PublicBeautyCard accountId={accountId} />
        <ProfileTabs
          profile={profile}
          postsTitle={t('publicPage.postsSectionTitle')}
          posts={<Posts accountId={accountId} />}
        />
      </View>
    </ProfileFrame>
  );
}

function Posts({ accountId }: { accountId: string }) {
  const { t } = useTranslation('pages');
  const query = useQuery({
    ...authorPostsQuery({ authorAccountId: accountId }),
    subscribed: useIsFocused(),
  });
  return (
    <Loaded query={query}>
      {(posts) => (
        <PostsSection
          posts={posts}
          label={t('publicPage.postsSectionTitle')}
          emptyText={t('myProfile.emptyPosts')}
        />
      )}
    </Loaded>
  );
}

const styles = StyleSheet.create({
  content: { gap: spacing.lg, paddingHorizontal: spacing.md, paddingTop: spacing.lg },
});
