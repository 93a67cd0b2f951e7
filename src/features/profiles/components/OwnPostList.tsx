import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Icon, type IconName } from '#/ui/Icon';
import { EmptyState } from '#/ui/states';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, spacing } from '#/ui/tokens';
import type { OwnPost } from '../own-posts';
import { PostRow } from './PostRow';

export function OwnPostList({ posts }: { posts: OwnPost[] }) {
  const { t } = useTranslation('pages');
  if (posts.length === 0) {
    return <EmptyState icon="chatbubbles-outline" title={t('myProfile.emptyPosts')} />;
  }
  return (
    <View style={styles.list}>
      {posts.map((post) => (
        <PostRow key={post.id} post={post} note={<Numbers post={post} />} />
      ))}
    </View>
  );
}

/** How a post did, and the way to its statistics. */
function Numbers({ post: { id, engagement } }: { post: OwnPost }) {
  const { t } = useTranslation('interactions');
  return (
    <>
      <Count icon="heart-outline" value={engagement.reaction_count} />
      <Count icon="chatbubble-outline" value={engagement.comment_count} />
      <Count icon="arrow-redo-outline" value={engagement.share_count} />
      <Tap
        role="link"
        onPress={() => router.push({ pathname: '/(app)/(feed)/post/stats/[id]', params: { id } })}
        style={styles.stats}
      >
        <Txt size="sm" weight="semibold" color="primary">
          {`${t('postStats.linkLabel')}…`}
        </Txt>
      </Tap>
    </>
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
  count: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  stats: { minHeight: minTouchTarget, justifyContent: 'center', marginLeft: 'auto' },
});
