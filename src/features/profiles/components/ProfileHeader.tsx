import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useIdentityStore } from '#/core/actor';
import { Avatar } from '#/ui/Avatar';
import { AvatarVerifiedBadge, PremiumBadge } from '#/ui/badges';
import { CachedImage } from '#/ui/CachedImage';
import { ExpandableText, SINGLE_LINE_THRESHOLD } from '#/ui/ExpandableText';
import { Icon } from '#/ui/Icon';
import { IconButton } from '#/ui/IconButton';
import { resolveStoredImageUrl } from '#/ui/media/stored-media';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import type { Profile, ProfileCounts } from '../own-profile';

/** Who a person is, under their cover. */
export function ProfileHeader({ profile, counts }: { profile: Profile; counts?: ProfileCounts }) {
  const colors = useColors();
  const { t } = useTranslation('pages');
  const { accountId, displayName, handle, bio, city, country, isVerified } = profile;
  const cover = resolveStoredImageUrl(profile.coverUrl);
  const place = [city, country].filter(Boolean).join(', ');
  return (
    <View>
      <View style={[styles.cover, { backgroundColor: colors.primary }]}>
        {cover && <CachedImage source={{ uri: cover }} style={StyleSheet.absoluteFill} />}
      </View>
      <View style={styles.content}>
        <View style={styles.top}>
          <View style={[styles.ring, { backgroundColor: colors.background }]}>
            <Avatar uri={profile.avatarUrl} name={displayName} seed={accountId} size={88} />
            {isVerified && <AvatarVerifiedBadge avatarBoxSize={RING_SIZE} />}
          </View>
          <SwitchBackButton />
        </View>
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
          <Count value={counts?.posts} label={t('myProfile.postsLabel')} />
          <Count
            value={counts?.friends}
            label={t('myProfile.friendsLabel', { count: counts?.friends ?? 0 })}
          />
        </View>
      </View>
    </View>
  );
}

/** While the person acts as a Page: back to acting as themselves. */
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

/** A number that is not known yet is a dash, and never a nought. */
const Count = ({ value, label }: { value?: number; label: string }) => (
  <View>
    <Txt size="lg" weight="bold">
      {value ?? '–'}
    </Txt>
    <Txt size="sm" color="textSecondary">
      {label}
    </Txt>
  </View>
);

const RING_SIZE = 94;

const styles = StyleSheet.create({
  cover: { height: 220, overflow: 'hidden' },
  content: { gap: spacing.xs, paddingHorizontal: spacing.md },
  top: { flexDirection: 'row', alignItems: 'flex-end', justifyContent: 'space-between' },
  ring: {
    width: RING_SIZE,
    height: RING_SIZE,
    marginTop: -44,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
  },
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  shrink: { flexShrink: 1 },
  counts: { flexDirection: 'row', gap: spacing.xl, paddingTop: spacing.sm },
});
