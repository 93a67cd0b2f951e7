import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { withoutBreaks } from '#/ui/fold-text';
import { Icon } from '#/ui/Icon';
import { ModeratedImage } from '#/ui/ModeratedImage';
import { resolveStoredImageUrl } from '#/ui/media/stored-media';
import { PhotoViewer } from '#/ui/PhotoViewer';
import { onDark } from '#/ui/palette';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, radius, spacing } from '#/ui/tokens';
import type { AuthorPost } from '../author-posts';
import { openPost } from './open-post';

/**
 * Three square tiles in a row: a post's first photo, or the beginning of its text. Pressing a photo
 * opens the viewer with the photos of all these posts.
 */
export function PostsGrid({
  posts,
  label,
}: {
  posts: AuthorPost[];
  /** Names the tiles of posts without a text, for screen readers. */
  label: string;
}) {
  const [openAt, setOpenAt] = useState<number | null>(null);
  const photos = posts.flatMap(({ post_media }) =>
    post_media.map(({ url, moderation_action }) => ({
      id: null,
      url,
      moderationAction: moderation_action ?? [],
    })),
  );
  const photosBefore = (post: AuthorPost) =>
    posts.slice(0, posts.indexOf(post)).reduce((sum, { post_media }) => sum + post_media.length, 0);
  return (
    <View style={styles.grid}>
      {posts.map((post) => (
        <Tile
          key={post.id}
          post={post}
          label={post.body || label}
          onOpenPhoto={() => setOpenAt(photosBefore(post))}
        />
      ))}
      <PhotoViewer
        visible={openAt !== null}
        photos={photos}
        initialIndex={openAt ?? 0}
        onClose={() => setOpenAt(null)}
      />
    </View>
  );
}

function Tile({
  post: { id, body, post_media },
  label,
  onOpenPhoto,
}: {
  post: AuthorPost;
  label: string;
  onOpenPhoto: () => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('common');
  const [photo] = post_media;
  if (!photo) {
    return (
      <View style={styles.cell}>
        <Tap
          aria-label={label}
          onPress={() => openPost(id)}
          style={[styles.tile, styles.text, { backgroundColor: colors.surface }]}
        >
          <Txt size="xs" numberOfLines={5}>
            {body && withoutBreaks(body)}
          </Txt>
        </Tap>
      </View>
    );
  }
  return (
    <View style={styles.cell}>
      <ModeratedImage
        uri={resolveStoredImageUrl(photo.url)}
        actions={photo.moderation_action ?? []}
        accessibilityLabel={label}
        thumbnail
        onPress={onOpenPhoto}
        style={styles.tile}
      />
      <Tap
        aria-label={t('postsGrid.viewPostLabel')}
        onPress={() => openPost(id)}
        style={styles.view}
      >
        <View style={[styles.eye, { backgroundColor: colors.overlay }]}>
          <Icon name="eye-outline" size={iconSize.sm} color={onDark} />
        </View>
      </Tap>
    </View>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', margin: -1 },
  cell: { width: '33.333%', aspectRatio: 1, padding: 1 },
  tile: { width: '100%', height: '100%' },
  text: { padding: spacing.sm },
  // The touch area is larger than what is drawn.
  view: {
    position: 'absolute',
    top: 1,
    left: 1,
    width: minTouchTarget,
    height: minTouchTarget,
    alignItems: 'flex-start',
    padding: spacing.xs,
  },
  eye: { padding: 6, borderRadius: radius.full },
});
