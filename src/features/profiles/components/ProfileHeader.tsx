import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useIdentityStore } from '#/core/actor';
import { PremiumBadge } from '#/ui/badges';
import { ExpandableText, SINGLE_LINE_THRESHOLD } from '#/ui/ExpandableText';
import { Icon } from '#/ui/Icon';
import { IconButton } from '#/ui/IconButton';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import type { Profile, ProfileCounts } from '../own-profile';
import { ProfileCount } from './ProfileCount';
import { ProfileTop } from './ProfileTop';

/** A person's cover, photo, name and counts. */
export function ProfileHeader({ profile, counts }: { profile: Profile; counts?: ProfileCounts }) {
  const colors = useColors();
  const { t } = useTranslation('pages');
  const { accountId, displayName, handle, bio, city, country, isVerified } = profile;
  const place = [city, country].filter(Boolean).join(', ');
  return (
    <View>
      <ProfileTop
        name={displayName}
        seed={accountId}
        avatarUrl={profile.avatarUrl}
        coverUrl={profile.coverUrl}
        isVerified={isVerified}
      >
        <SwitchBackButton />
      </ProfileTop>
      <View style={styles.content}>
        <View style={styles.line}>
          <Txt heading={1} size="xl" weight="bold" style={styles.shrink}>
            {displayName}
          </Txt>
          {profile.subscriptionTier !== 'FREE' && <PremiumBadge size={iconSize.lg} />}
        </View>
        <Txt size="sm" color="textSecondary">
          {t('myProfile.identifierBadge', { handle })}
        </Txt>
        {place !== '' && (
          <View style={styles.line}>
            <Icon name="location-outline" size={iconSize.sm} color={colors.textSecondary} />
            <Txt size="sm" color="textSecondary" style={styles.shrink}>
              {place}
            </Txt>
          </View>
        )}
        {bio && <ExpandableText text={bio} collapseThreshold={SINGLE_LINE_THRESHOLD} />}
        <View style={styles.counts}>
          <ProfileCount
            value={counts?.posts}
            label={t('myProfile.postsLabel', { count: counts?.posts ?? 0 })}
          />
          <ProfileCount
            value={counts?.friends}
            label={t('myProfile.friendsLabel', { count: counts?.friends ?? 0 })}
          />
        </View>
      </View>
    </View>
  );
}

/** Shown while acting as a Page: switches back to the person. */
function SwitchBackButton() {
  const colors = useColors();
  const { t } = useTranslation('pages');
  const { active, setActive } = useIdentityStore();
  if (active.type === 'PROFILE') return null;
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
  content: { gap: spacing.xs, paddingHorizontal: spacing.md },
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  shrink: { flexShrink: 1 },
  counts: { flexDirection: 'row', gap: spacing.xl, paddingTop: spacing.sm },
});
