import { useTranslation } from 'react-i18next';
import { type GestureResponderEvent, StyleSheet } from 'react-native';
import type { PostReaction } from '#/features/reactions/reaction-kinds';
import { Pressable } from '#/platform/pressable';
import { ExpandableText } from '#/ui/ExpandableText';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import type { FullPost } from '../posts';
import { PostContent } from './PostContent';
import { PostHeader } from './PostHeader';

/** What can be done with a post where its card stands. */
export interface PostHandlers {
  open: (post: FullPost) => void;
  openMenu: (post: FullPost, event: GestureResponderEvent) => void;
  openPhoto: (post: FullPost, index: number) => void;
  react: (post: FullPost, kind: PostReaction) => void;
  pickReaction: (post: FullPost) => void;
  share: (post: FullPost) => void;
  /** Writes to the Page whose post invites to it. */
  message: (post: FullPost) => void;
}

/** A post in a list. Has no state, so that a list can recycle it. */
export function PostCard({
  post,
  handlers,
  roomAtEnd,
}: {
  post: FullPost;
  handlers: PostHandlers;
  /** Keeps the end of the row of numbers free, for a button that floats there. */
  roomAtEnd?: number;
}) {
  const colors = useColors();
  const { t } = useTranslation('feed');
  return (
    // Screen readers open the post by its comments: a button may not hold other buttons.
    <Pressable
      accessible={false}
      tabIndex={-1}
      onPress={() => handlers.open(post)}
      style={[styles.card, { backgroundColor: colors.surface, borderColor: colors.border }]}
    >
      <PostHeader post={post} onPressMenu={(event) => handlers.openMenu(post, event)} />
      {post.body && <ExpandableText id={post.id} text={post.body} />}
      <PostContent
        post={post}
        handlers={handlers}
        photoLabel={t('main.imageAccessibilityLabel')}
        onPressComments={() => handlers.open(post)}
        roomAtEnd={roomAtEnd}
      />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: { padding: spacing.md, paddingBottom: 0, gap: 12, borderWidth: 1, borderRadius: radius.lg },
});
