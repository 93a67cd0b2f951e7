import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useColors } from '#/ui/theme';
import type { FullPost } from '../posts';
import { PostActions } from './PostActions';
import type { PostHandlers } from './PostCard';
import { PostCtaButton } from './PostCtaButton';
import { PostMediaGrid } from './PostMediaGrid';

/** What stands below a post's text: its photos, its button and its numbers. */
export function PostContent({
  post,
  handlers,
  photoLabel,
  onPressComments,
  roomAtEnd = 0,
  children,
}: {
  post: FullPost;
  handlers: Omit<PostHandlers, 'open'>;
  /** For photos without a text of their own. */
  photoLabel: string;
  onPressComments: () => void;
  /** Keeps the end of the row of numbers free. */
  roomAtEnd?: number;
  /** Stands at the end of that row. */
  children?: ReactNode;
}) {
  const colors = useColors();
  return (
    <>
      <PostMediaGrid
        media={post.media}
        onPressPhoto={(index) => handlers.openPhoto(post, index)}
        fallbackAccessibilityLabel={photoLabel}
      />
      <PostCtaButton post={post} onMessage={() => handlers.message(post)} />
      <View style={[styles.actions, { borderTopColor: colors.border, paddingRight: roomAtEnd }]}>
        <PostActions
          engagement={post.engagement}
          onReact={(kind) => handlers.react(post, kind)}
          onPickReaction={() => handlers.pickReaction(post)}
          onPressComments={onPressComments}
          onShare={() => handlers.share(post)}
        >
          {children}
        </PostActions>
      </View>
    </>
  );
}

const styles = StyleSheet.create({ actions: { borderTopWidth: 1 } });
