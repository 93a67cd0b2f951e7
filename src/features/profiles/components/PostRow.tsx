import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Pressable } from '#/platform/pressable';
import { withoutBreaks } from '#/ui/fold-text';
import { ModeratedImage } from '#/ui/ModeratedImage';
import { resolveStoredImageUrl } from '#/ui/media/stored-media';
import { RelativeTime } from '#/ui/RelativeTime';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { minTouchTarget, radius, spacing } from '#/ui/tokens';
import type { AuthorPost } from '../author-posts';
import { openPost } from './open-post';

/** A post in a profile's list: its first photo, the beginning of its text, and its age. */
export function PostRow({
  post,
  heading,
  author,
  note,
  action,
}: {
  post: AuthorPost;
  /** Above all else, such as who shared it. */
  heading?: string;
  /** Where it isn't the person whose profile this is. */
  author?: string;
  /** Beside the age, such as the numbers of an own post. */
  note?: ReactNode;
  /** A button in the corner. */
  action?: ReactNode;
}) {
  const colors = useColors();
  const { t } = useTranslation('common');
  const { id, body, created_at } = post;
  const [photo] = post.post_media;
  return (
    // Screen readers open the post by its text: a button may not hold other buttons.
    <Pressable
      accessible={false}
      tabIndex={-1}
      onPress={() => openPost(id)}
      style={[styles.post, { backgroundColor: colors.surface, borderColor: colors.border }]}
    >
      <View style={styles.row}>
        {photo && (
          <ModeratedImage
            thumbnail
            uri={resolveStoredImageUrl(photo.url)}
            actions={photo.moderation_action ?? []}
            style={styles.photo}
          />
        )}
        <Tap
          aria-label={body ?? t('postsGrid.viewPostLabel')}
          onPress={() => openPost(id)}
          style={styles.text}
        >
          {heading && (
            <Txt size="sm" color="textSecondary">
              {heading}
            </Txt>
          )}
          {author && <Txt weight="semibold">{author}</Txt>}
          {body && <Txt numberOfLines={3}>{withoutBreaks(body)}</Txt>}
        </Tap>
        {action && <View style={styles.corner}>{action}</View>}
      </View>
      <View style={styles.row}>
        <RelativeTime iso={created_at} />
        {note}
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  post: {
    paddingTop: spacing.md,
    paddingHorizontal: spacing.md,
    borderWidth: 1,
    borderRadius: radius.lg,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: minTouchTarget },
  photo: { width: 64, height: 64, borderRadius: radius.md },
  corner: { alignSelf: 'flex-start' },
  text: { flex: 1, minHeight: minTouchTarget, justifyContent: 'center' },
});
