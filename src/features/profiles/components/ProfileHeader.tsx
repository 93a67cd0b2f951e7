/*
 * Shows a profile's photos, name, handle, place and bio, and ends with a row of counts that lead
 * to other screens. The profile must be there, while the counts may come later without holding up
 * the rest. Two flags work apart from each other: isOwn decides where the counts lead and whether
 * the album is offered, and isEditable decides only whether a chosen photo is saved.
 */
import { router } from 'expo-router';
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { PremiumBadge } from '#/ui/badges';
import { ExpandableText, SINGLE_LINE_THRESHOLD } from '#/ui/ExpandableText';
import { Icon } from '#/ui/Icon';
import { usePageTitle } from '#/ui/page-title';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import { ProfileTop } from '../photos/ProfileTop';
import { type Profile, type ProfileCounts, savePhoto } from '../profile';
import { ProfileCount } from './ProfileCount';

/** Who a person is, under their cover. */
export function ProfileHeader({
  profile,
  counts,
  isOwn = false,
  isEditable = false,
  corner,
}: {
  profile: Profile;
  /**
   * While this is undefined, each value is passed on as undefined, so ProfileCount can tell an
   * unknown count from a real 0. Only the labels fall back to 0, because the translation needs a
   * number to pick its plural form.
   */
  counts?: ProfileCounts;
  /**
   * Makes the followed accounts open on a press, opens the friends list without an accountId, and
   * leaves out the album button. For anybody else the friends and album routes carry the profile's
   * account id.
   */
  isOwn?: boolean;
  /** Lets the person choose among their photos. */
  isEditable?: boolean;
  /** A button level with the avatar. */
  corner?: ReactNode;
}) {
  const colors = useColors();
  // The hook renders again when the window changes, so the gap between the counts follows a resize
  // or a rotation: 359 gives 12, and 360 gives spacing.lg.
  const { width } = useWindowDimensions();
  const { t } = useTranslation('pages');
  const { account_id: accountId, display_name, handle, bio, city, country } = profile;
  usePageTitle(display_name);
  // Null and empty parts are dropped before joining, so no comma is left over. Lyon and France
  // give "Lyon, France", Lyon alone gives "Lyon", and with neither the result is an empty string,
  // which hides the whole line with its icon.
  const place = [city, country].filter(Boolean).join(', ');
  return (
    <View>
      <ProfileTop
        name={display_name}
        owner={{ authorAccountId: accountId }}
        photos={profile}
        isVerified={profile.is_verified}
        currentOnly={!isOwn}
        onChoose={isEditable ? (kind, photo) => savePhoto(accountId, kind, photo) : undefined}
      >
        {corner}
      </ProfileTop>
      <View style={styles.content}>
        <View style={styles.line}>
          <Txt heading={1} size="xl" weight="bold" style={styles.shrink}>
            {display_name}
          </Txt>
          {profile.is_premium && <PremiumBadge size={iconSize.lg} />}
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
        <View style={[styles.counts, { columnGap: width < 360 ? 12 : spacing.lg }]}>
          <ProfileCount
            value={counts?.posts}
            label={t('myProfile.postsLabel', { count: counts?.posts ?? 0 })}
          />
          <ProfileCount
            value={counts?.following}
            label={t('myProfile.followingLabel', { count: counts?.following ?? 0 })}
            opens={t('following.title')}
            onPress={isOwn ? () => router.push('/(app)/(me)/following') : undefined}
          />
          <ProfileCount
            value={counts?.friends}
            label={t('myProfile.friendsLabel', { count: counts?.friends ?? 0 })}
            opens={t('friendsList.title')}
            onPress={() =>
              router.push({
                pathname: '/(app)/(me)/friends',
                params: isOwn ? {} : { accountId },
              })
            }
          />
          {!isOwn && (
            <ProfileCount
              icon="images-outline"
              label={t('accountProfile.albumButton')}
              onPress={() =>
                router.push({ pathname: '/(app)/album/[id]', params: { id: accountId } })
              }
            />
          )}
        </View>
      </View>
    </View>
  );
}

/**
 * The counts wrap onto more rows when they don't fit. Their column gap is missing here because it
 * depends on the window's width and is added while rendering.
 */
const styles = StyleSheet.create({
  content: { gap: spacing.xs, paddingHorizontal: spacing.md },
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  // Without a least width, browsers break long words.
  shrink: { flexShrink: 1, minWidth: 0 },
  counts: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    rowGap: spacing.sm,
    paddingTop: spacing.sm,
  },
});
