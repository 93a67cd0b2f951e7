/*
 * Shows the signed-in account's profile with its actions, beauty card and tabs. The account id
 * leads to the profile query, whose result picks the full page, a skeleton, or a plain screen that
 * offers signing out. While a Page is active, the same account stays on show, but settings and
 * editing are withheld and a button to switch back appears. The queries here are subscribed only
 * while the screen has focus.
 */
import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useIdentityStore } from '#/core/actor';
import { useAccountId } from '#/core/session';
import { IconButton } from '#/ui/IconButton';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { RoundButton } from '#/ui/RoundButton';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { useColors } from '#/ui/theme';
import { spacing } from '#/ui/tokens';
import { OwnBeautyCard } from '../beauty/OwnBeautyCard';
import { ProfileFrame } from '../components/ProfileFrame';
import { ProfileHeader } from '../components/ProfileHeader';
import { ProfileSkeleton } from '../components/ProfileSkeleton';
import { ProfileTabs } from '../components/ProfileTabs';
import { type Profile, profileCountsQuery, profileQuery } from '../profile';
import { refreshShown } from '../refresh';
import { OwnActions } from './OwnActions';
import { OwnPosts } from './OwnPosts';
import { SignOutButton } from './SignOutButton';

/**
 * Kept outside the components, so the loading, failed and loaded views share one function and
 * leave the screen in the same way.
 */
const goBack = () => goBackOr('/(app)/(feed)');

/** The signed-in person's own profile, also while they act as a Page. */
export function MyProfileScreen() {
  const accountId = useAccountId();
  // Without an account id nothing is shown and the inner component is not mounted, so its query
  // can rely on an id.
  return accountId && <MyProfile accountId={accountId} />;
}

function MyProfile({ accountId }: { accountId: string }) {
  const { t } = useTranslation(['pages', 'feed']);
  // Coming back to the screen reads it again.
  const query = useQuery({ ...profileQuery(accountId), subscribed: useIsFocused() });
  // Data is checked before anything else: a profile already loaded stays on screen when a later
  // read fails. The views below are reached only without one.
  if (query.data) return <ProfilePage profile={query.data} />;
  // Pending means neither a result nor an error yet. An empty result is no longer pending and
  // falls through to the not-found text.
  if (query.isPending) return <ProfileSkeleton onBack={goBack} onRefresh={query.refetch} />;
  return (
    <Screen title={t('feed:main.profile')} onBack={goBack}>
      <Loaded query={query}>
        {() => (
          <EmptyState icon="person-outline" title={t('myProfile.notFound')}>
            <SignOutButton title={t('myProfile.notFoundSignInButton')} />
          </EmptyState>
        )}
      </Loaded>
      {/* Signing in again mends some of what can fail here. */}
      {query.error && <SignOutButton style={styles.centred} />}
    </Screen>
  );
}

/**
 * Takes a loaded profile, so its children need no case for a missing one. It works out once
 * whether a Page is active and hands that down, which keeps the parts in agreement on what can be
 * edited.
 */
function ProfilePage({ profile }: { profile: Profile }) {
  const { t } = useTranslation('pages');
  // The selector returns a boolean, so switching from one Page to another does not by itself
  // render this again.
  const isPageActive = useIdentityStore(({ active }) => active.type === 'PAGE');
  const { account_id: accountId } = profile;
  // The counts load apart from the profile and do not hold the page back; until they arrive,
  // undefined is passed on to the header and the actions.
  const { data: counts } = useQuery({
    ...profileCountsQuery(accountId),
    subscribed: useIsFocused(),
  });
  return (
    <ProfileFrame
      onBack={goBack}
      onRefresh={() => refreshShown(accountId)}
      floating={
        !isPageActive && (
          <RoundButton
            icon="settings-outline"
            label={t('myProfile.settingsButton')}
            onPress={() => router.push('/(app)/(me)/settings')}
            style={{ top: 0, right: spacing.md }}
          />
        )
      }
    >
      <ProfileHeader
        isOwn
        isEditable={!isPageActive}
        profile={profile}
        counts={counts}
        corner={isPageActive && <SwitchBackButton />}
      />
      <View style={styles.content}>
        <OwnActions profile={profile} counts={counts} isPageActive={isPageActive} />
        <OwnBeautyCard accountId={accountId} isEditable={!isPageActive} />
        <ProfileTabs
          profile={profile}
          postsTitle={t('myProfile.postsSectionTitle')}
          posts={<OwnPosts accountId={accountId} isEditable={!isPageActive} />}
        />
      </View>
    </ProfileFrame>
  );
}

/** Back to acting as oneself. */
function SwitchBackButton() {
  const colors = useColors();
  const { t } = useTranslation('pages');
  // Selects the action alone, so a change of the active identity does not by itself render this
  // button again.
  const setActive = useIdentityStore((state) => state.setActive);
  return (
    <IconButton
      icon="swap-horizontal"
      label={t('switchProfile.switchedToProfile')}
      color="primary"
      onPress={() => setActive({ type: 'PROFILE' })}
      style={{ backgroundColor: colors.primaryTint }}
    />
  );
}

const styles = StyleSheet.create({
  centred: { alignSelf: 'center' },
  content: { gap: spacing.lg, paddingHorizontal: spacing.md, paddingTop: spacing.lg },
});
