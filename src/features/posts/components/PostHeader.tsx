/*
 * Draws the top row of a post: the author as one pressable area and, beside it, an optional menu
 * button. The component keeps no state and derives what it shows from the post on each render. The
 * author reference built from the post yields both the route to open and the seed of the avatar,
 * while name, badges and handle come from post.author, which may be absent.
 */
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { type GestureResponderEvent, StyleSheet, View } from 'react-native';
import { authorRef } from '#/core/actor';
import { authorRoute } from '#/core/author-route';
import { authorId } from '#/core/authors';
import { Avatar } from '#/ui/Avatar';
import { PremiumBadge } from '#/ui/badges';
import { Icon } from '#/ui/Icon';
import { IconButton } from '#/ui/IconButton';
import { RelativeTime } from '#/ui/RelativeTime';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import type { FullPost, PostVisibility } from '../posts';

/**
 * The `satisfies` check demands an entry for each PostVisibility, so a new value fails to compile
 * until it has one. `as const` keeps icons and labels as literals instead of widening them to
 * string.
 */
const VISIBILITY = {
  MEMBERS: { icon: 'people-outline', label: 'visibility.membersLabel' },
  FRIENDS: { icon: 'people-circle-outline', label: 'visibility.friendsLabel' },
  PUBLIC: { icon: 'globe-outline', label: 'visibility.publicLabel' },
} as const satisfies Record<PostVisibility, object>;

/** Who wrote a post, for whom and when, with the post's menu at its end. */
export function PostHeader({
  post,
  onPressMenu,
}: {
  post: FullPost;
  /**
   * When left out, no menu button is drawn and the author area fills the row.
   */
  onPressMenu?: (event: GestureResponderEvent) => void;
}) {
  const colors = useColors();
  const { t } = useTranslation(['interactions', 'feed']);
  const ref = authorRef(post);
  // There may be no route for an author, so the press handler tests it before pushing.
  const route = authorRoute(ref);
  const name = post.author?.name ?? t('feed:main.unknownAuthor');
  // A value that the table lacks at run time is shown as MEMBERS, so reading icon and label below
  // cannot fail.
  const visibility = VISIBILITY[post.visibility] ?? VISIBILITY.MEMBERS;
  return (
    <View style={styles.row}>
      <Tap role="link" onPress={() => route && router.push(route)} style={styles.author}>
        <Avatar uri={post.author?.avatarUrl} name={name} seed={authorId(ref)} />
        <View style={styles.words}>
          <View style={styles.line}>
            <Txt weight="semibold" numberOfLines={1} style={styles.shrink}>
              {name}
            </Txt>
            {post.author?.suspended && (
              <View role="img" aria-label={t('feed:main.suspendedAuthorWarning')}>
                <Icon name="warning" size={iconSize.sm} color={colors.danger} />
              </View>
            )}
            {post.author?.isPremium && <PremiumBadge size={iconSize.sm} />}
          </View>
          <View style={styles.line}>
            {post.author?.handle && (
              <Txt size="xs" color="textSecondary" numberOfLines={1} style={styles.shrink}>
                {`@${post.author.handle} ·`}
              </Txt>
            )}
            <RelativeTime iso={post.created_at} />
          </View>
          <View style={styles.line}>
            <Icon name={visibility.icon} size={12} color={colors.textSecondary} />
            <Txt size="xs" color="textSecondary" numberOfLines={1} style={styles.shrink}>
              {t(visibility.label)}
            </Txt>
          </View>
        </View>
      </Tap>
      {onPressMenu && (
        <IconButton
          icon="ellipsis-vertical"
          label={t('postMenu.menuLabel')}
          color="textSecondary"
          size={iconSize.md}
          onPress={onPressMenu}
          style={styles.menu}
        />
      )}
    </View>
  );
}

/**
 * `shrink` lets a long name or handle be cut while the badges and the time beside it keep their
 * size. The negative margins pull the menu button up and to the right, past the row's own edge.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-start' },
  author: { flex: 1, flexDirection: 'row', gap: 12 },
  words: { flex: 1 },
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  shrink: { flexShrink: 1 },
  menu: { marginTop: -spacing.sm, marginRight: -12 },
});
