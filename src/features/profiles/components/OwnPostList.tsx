import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { Pressable, StyleSheet, View } from 'react-native';
import { Icon, type IconName } from '#/ui/Icon';
import { ModeratedImage } from '#/ui/ModeratedImage';
import { resolveStoredImageUrl } from '#/ui/media/stored-media';
import { RelativeTime } from '#/ui/RelativeTime';
import { EmptyState } from '#/ui/states';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, radius, spacing } from '#/ui/tokens';
import type { OwnPost } from '../own-posts';

export function OwnPostList({ posts }: { posts: OwnPost[] }) {
  const { t } = useTranslation('pages');
  if (posts.length === 0) {
    return <EmptyState icon="chatbubbles-outline" title={t('myProfile.emptyPosts')} />;
  }
  return (
    <View style={styles.list}>
      {posts.map((post) => (
        <PostRow key={post.id} post={post} />
      ))}
    </View>
  );
}

function PostRow({ post }: { post: OwnPost }) {
  const colors = useColors();
  const { t } = useTranslation(['interactions', 'common']);
  const { id, body, mediaUrl, moderationAction } = post;
  const open = () => router.push({ pathname: '/(app)/(feed)/post/[id]', params: { id } });
  return (
    // Screen readers open the post by its text: a button may not hold other buttons.
    <Pressable
      accessible={false}
      focusable={false}
      onPress={open}
      style={[styles.post, { backgroundColor: colors.surface, borderColor: colors.border }]}
    >
      <View style={styles.row}>
        {mediaUrl && (
          <ModeratedImage
            thumbnail
            uri={resolveStoredImageUrl(mediaUrl)}
            actions={moderationAction ?? []}
            style={styles.photo}
          />
        )}
        <Tap
          aria-label={body ?? t('common:postsGrid.viewPostLabel')}
          onPress={open}
          style={styles.text}
        >
          {body && <Txt numberOfLines={3}>{body}</Txt>}
        </Tap>
      </View>
      <View style={styles.row}>
        <RelativeTime iso={post.createdAt} />
        <Count icon="heart-outline" value={post.reactionCount} />
        <Count icon="chatbubble-outline" value={post.commentCount} />
        <Count icon="arrow-redo-outline" value={post.shareCount} />
        <Tap
          role="link"
          onPress={() => router.push({ pathname: '/(app)/(feed)/post/stats/[id]', params: { id } })}
          style={styles.stats}
        >
          <Txt size="sm" weight="semibold" color="primary">
            {`${t('postStats.linkLabel')}…`}
          </Txt>
        </Tap>
      </View>
    </Pressable>
  );
}

function Count({ icon, value }: { icon: IconName; value: number }) {
  const colors = useColors();
  return (
    <View style={styles.count}>
      <Icon name={icon} size={iconSize.sm} color={colors.textSecondary} />
      <Txt size="xs" color="textSecondary">
        {value}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  list: { gap: spacing.sm },
  post: {
    paddingTop: spacing.md,
    paddingHorizontal: spacing.md,
    borderWidth: 1,
    borderRadius: radius.lg,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: minTouchTarget },
  photo: { width: 64, height: 64, borderRadius: radius.md },
  text: { flex: 1, minHeight: minTouchTarget, justifyContent: 'center' },
  count: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  stats: { minHeight: minTouchTarget, justifyContent: 'center', marginLeft: 'auto' },
});
