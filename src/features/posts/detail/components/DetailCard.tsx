/*
 * Shows the whole post at the head of the discussion: header, selectable text, then the content
 * shared with other post views. The author also gets a link to the post's statistics, passed as a
 * child of that content. Reactions and other actions go to the caller's handlers.
 */
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { type ActiveActor, isWrittenByActor } from '#/core/actor';
import type { PostHandlers } from '#/features/posts/components/PostCard';
import { PostContent } from '#/features/posts/components/PostContent';
import { PostHeader } from '#/features/posts/components/PostHeader';
import type { FullPost } from '#/features/posts/posts';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { minTouchTarget, radius, spacing } from '#/ui/tokens';

/** The post above its comments, in full. */
export function DetailCard({
  post,
  actor,
  handlers,
  onPressComments,
}: {
  post: FullPost;
  actor: ActiveActor;
  /**
   * There is no open handler, because the post is already shown in full here.
   */
  handlers: Omit<PostHandlers, 'open'>;
  /**
   * Lets the caller decide what pressing the comments does; the discussion puts the focus in its
   * input.
   */
  onPressComments: () => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('interactions');
  // Depends on the actor in use, not just on the post: the statistics link appears when this actor
  // wrote it.
  const isOwn = isWrittenByActor(actor, post);
  return (
    <View style={[styles.card, { backgroundColor: colors.surface, borderColor: colors.border }]}>
      <PostHeader post={post} />
      {post.body && <Txt selectable>{post.body}</Txt>}
      <PostContent
        post={post}
        handlers={handlers}
        photoLabel={t('postDetail.imageAccessibilityLabel')}
        onPressComments={onPressComments}
      >
        {isOwn && (
          <Tap
            role="link"
            onPress={() =>
              router.push({ pathname: '/(app)/(feed)/post/stats/[id]', params: { id: post.id } })
            }
            style={styles.stats}
          >
            <Txt size="sm" weight="medium" color="textSecondary" style={styles.underlined}>
              {`${t('postStats.linkLabel')}…`}
            </Txt>
          </Tap>
        )}
      </PostContent>
    </View>
  );
}

/**
 * The specific paddingBottom wins over padding, so the card has space on three sides and none
 * below its last element.
 */
const styles = StyleSheet.create({
  card: { padding: spacing.md, paddingBottom: 0, gap: 12, borderWidth: 1, borderRadius: radius.lg },
  stats: { minHeight: minTouchTarget, justifyContent: 'center' },
  underlined: { textDecorationLine: 'underline' },
});
