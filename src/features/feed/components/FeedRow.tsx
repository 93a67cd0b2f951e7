/*
 * Draws one entry of the feed: the post's card and, for a repost, a line above it with the sharer,
 * the time and their comment. The card is the same in both cases, so reactions and other handlers
 * act on the post and not on the repost.
 */
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { authorRoute } from '#/core/author-route';
import { authorId } from '#/core/authors';
import { PostCard, type PostHandlers } from '#/features/posts/components/PostCard';
import { Avatar } from '#/ui/Avatar';
import { ExpandableText } from '#/ui/ExpandableText';
import { Icon } from '#/ui/Icon';
import { RelativeTime } from '#/ui/RelativeTime';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, spacing } from '#/ui/tokens';
import { type FeedItem, type FeedRepost, sharerRef } from '../feed';
import { PUBLISH_SIZE } from './PublishButton';

/** A post of the feed, under the name of the person who shared it. */
export function FeedRow({ item, handlers }: { item: FeedItem; handlers: PostHandlers }) {
  // The room passed to the card is derived from PUBLISH_SIZE, so it follows when the size of the
  // floating button changes.
  return (
    <View style={styles.row}>
      {item.kind === 'repost' && <RepostHeader repost={item.repost} />}
      <PostCard post={item.post} handlers={handlers} roomAtEnd={PUBLISH_SIZE + spacing.sm} />
    </View>
  );
}

/**
 * The sharer can be missing. The name then falls back to a translated text and the avatar gets no
 * picture, while the link and the avatar's seed come from `ref`, which is made from the repost.
 * Without a route the press does nothing.
 */
function RepostHeader({ repost }: { repost: FeedRepost }) {
  const colors = useColors();
  const { t } = useTranslation('feed');
  const ref = sharerRef(repost);
  const route = authorRoute(ref);
  const name = repost.sharer?.name ?? t('main.unknownAuthor');
  return (
    <View style={styles.repost}>
      <Tap role="link" onPress={() => route && router.push(route)} style={styles.sharer}>
        <Avatar uri={repost.sharer?.avatarUrl} name={name} seed={authorId(ref)} size={20} />
        <Icon name="repeat" size={iconSize.sm} color={colors.textSecondary} />
        <Txt size="sm" weight="medium" color="textSecondary" numberOfLines={1} style={styles.name}>
          {t('main.repostedBy', { name })}
        </Txt>
        <RelativeTime iso={repost.created_at} />
      </Tap>
      {repost.comment && <ExpandableText id={repost.id} text={repost.comment} />}
    </View>
  );
}

/**
 * `name` may shrink so that a long one is cut off within the row, instead of pushing the time out
 * of it.
 */
const styles = StyleSheet.create({
  row: { paddingBottom: spacing.md },
  repost: { paddingHorizontal: spacing.md, paddingBottom: spacing.sm },
  sharer: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs + 2,
    minHeight: minTouchTarget,
  },
  name: { flexShrink: 1 },
});
