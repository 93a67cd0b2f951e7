import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Icon } from '#/ui/Icon';
import { ModeratedImage } from '#/ui/ModeratedImage';
import { resolveStoredImageUrl } from '#/ui/media/stored-media';
import { onDark } from '#/ui/palette';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, radius, spacing } from '#/ui/tokens';
import type { AuthorPost } from '../author-posts';
import { openPost } from './open-post';

/** Three square tiles in a row: a post's first photo, or the beginning of its text. */
export function PostsGrid({
  posts,
  onOpenPhotos,
}: {
  posts: AuthorPost[];
  onOpenPhotos: (post: AuthorPost) => void;
}) {
  const colors = useColors();
  const { t } = useTranslation(['common', 'pages']);
  return (
    <View style={styles.grid}>
      {posts.map((post) => {
        const { id, body, post_media } = post;
        const [photo] = post_media;
        const label = body || t('pages:publicPage.postsSectionTitle');
        return (
          <View key={id} style={styles.cell}>
            {photo ? (
              <>
                <ModeratedImage
                  uri={resolveStoredImageUrl(photo.url)}
                  actions={photo.moderation_action ?? []}
                  accessibilityLabel={label}
                  thumbnail
                  onPress={() => onOpenPhotos(post)}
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
              </>
            ) : (
              <Tap
                aria-label={label}
                onPress={() => openPost(id)}
                style={[styles.tile, styles.text, { backgroundColor: colors.surface }]}
              >
                <Txt size="xs" numberOfLines={5}>
                  {body}
                </Txt>
              </Tap>
            )}
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', margin: -1 },
  cell: { width: '33.333%', aspectRatio: 1, padding: 1 },
  tile: { width: '100%', height: '100%' },
  text: { padding: spacing.sm },
  // The finger gets more than the eye sees.
  view: {
    position: 'absolute',
    right: 1,
    bottom: 1,
    width: minTouchTarget,
    height: minTouchTarget,
    alignItems: 'flex-end',
    justifyContent: 'flex-end',
    padding: spacing.xs,
  },
  eye: { padding: 6, borderRadius: radius.full },
});
