/*
 * Lays out the buttons of the profile and remembers whether the statistics card is open. The album
 * and the switch of identity are offered in either case; statistics, saved posts, carts,
 * subscription, editing and signing out are left out while a Page is active. Most pills push a
 * route, while the statistics pill sets the local flag that the card reads.
 */
import { type Href, router } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { radius, spacing } from '#/ui/tokens';
import type { Profile, ProfileCounts } from '../profile';
import { SignOutButton } from './SignOutButton';
import { StatsCard } from './StatsCard';

/** The buttons of one's own profile. Personal ones are hidden while acting as a Page. */
export function OwnActions({
  profile,
  counts,
  isPageActive,
}: {
  profile: Profile;
  /**
   * Undefined until loaded; the card then shows dashes in place of the numbers.
   */
  counts?: ProfileCounts;
  isPageActive: boolean;
}) {
  const { t } = useTranslation(['pages', 'billing']);
  // The card is mounted whether open or not. This flag is its visible prop, which also decides if
  // it reads the friend requests.
  const [areStatsOpen, setStatsOpen] = useState(false);
  // Built from the profile's account id, so it opens the person's album even while they act as a
  // Page.
  const album: Href = { pathname: '/(app)/album/[id]', params: { id: profile.account_id } };
  return (
    <View style={styles.rows}>
      <View style={styles.row}>
        {!isPageActive && (
          <Pill title={t('myProfile.statsButton')} onPress={() => setStatsOpen(true)} />
        )}
        <Pill title={t('myProfile.albumButton')} to={album} />
        <Pill filled title={t('switchProfile.title')} to="/(app)/(me)/switch-profile" />
        {!isPageActive && (
          <>
            <Pill title={t('myProfile.savedButton')} to="/(app)/(me)/saved" />
            <Pill title={t('myProfile.cartsButton')} to="/(app)/(marketplace)/cart" />
            <Pill
              filled
              title={t('billing:subscription.topBarTitle')}
              to="/(app)/(billing)/subscription"
            />
          </>
        )}
      </View>
      {!isPageActive && (
        <View style={styles.row}>
          <Button
            compact
            kind="secondary"
            icon="create-outline"
            title={t('myProfile.editButton')}
            onPress={() => router.push('/(app)/(me)/profile-edit')}
            style={styles.wide}
          />
          <SignOutButton style={styles.round} />
        </View>
      )}
      <StatsCard
        visible={areStatsOpen}
        profile={profile}
        counts={counts}
        onClose={() => setStatsOpen(false)}
      />
    </View>
  );
}

/**
 * A pill either navigates or runs a handler, because onPress defaults to pushing the given route.
 * If both are passed, onPress wins and the route is not used; with neither, a press does nothing.
 */
function Pill({
  title,
  filled = false,
  to,
  onPress = () => to && router.push(to),
}: {
  title: string;
  filled?: boolean;
  to?: Href;
  onPress?: () => void;
}) {
  return (
    <Button
      compact
      kind={filled ? 'primary' : 'secondary'}
      title={title}
      onPress={onPress}
      style={styles.pill}
    />
  );
}

const styles = StyleSheet.create({
  rows: { gap: spacing.sm },
  round: { borderRadius: radius.full },
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  pill: { paddingHorizontal: 12, borderRadius: radius.full },
  wide: { flexGrow: 1, borderRadius: radius.full },
});
