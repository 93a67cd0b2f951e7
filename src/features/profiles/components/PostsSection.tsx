import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { ChipRow } from '#/ui/ChipRow';
import { IconButton } from '#/ui/IconButton';
import { PhotoViewer } from '#/ui/PhotoViewer';
import { EmptyState } from '#/ui/states';
import { spacing } from '#/ui/tokens';
import type { AuthorPost } from '../author-posts';
import { PostRow } from './PostRow';
import { PostsGrid } from './PostsGrid';

const FILTERS = {
  photo: (post: AuthorPost) => post.post_media.length > 0,
  text: (post: AuthorPost) => post.post_media.length === 0,
  all: () => true,
};
const FILTER_KEYS = Object.keys(FILTERS) as (keyof typeof FILTERS)[];

/** The posts of a person or Page, as tiles or rows, and their photos over the whole screen. */
export function PostsSection({
  posts,
  emptyText,
  noteOf,
}: {
  posts: AuthorPost[];
  emptyText: string;
  /** Below each row, such as the numbers of an own post. */
  noteOf?: (post: AuthorPost) => ReactNode;
}) {
  const { t } = useTranslation('pages');
  const [filter, setFilter] = useState<keyof typeof FILTERS>('photo');
  const [view, setView] = useState<'grid' | 'list'>('grid');
  const [openAt, setOpenAt] = useState<number | null>(null);
  if (posts.length === 0) return <EmptyState icon="images-outline" title={emptyText} />;

  const kept = posts.filter(FILTERS[filter]);
  const photos = kept.flatMap(({ post_media }) =>
    post_media.map(({ url, moderation_action }) => ({
      id: null,
      url,
      moderationAction: moderation_action ?? [],
    })),
  );
  const openPhotosOf = (post: AuthorPost) => {
    const before = kept.slice(0, kept.indexOf(post));
    setOpenAt(before.reduce((count, { post_media }) => count + post_media.length, 0));
  };
  return (
    <View style={styles.section}>
      <View style={styles.controls}>
        <View style={styles.filters}>
          <ChipRow
            choices={FILTER_KEYS.map((key) => ({
              key,
              label: t(`myProfile.${FILTER_TEXTS[key]}`),
            }))}
            active={filter}
            onChange={setFilter}
          />
        </View>
        {filter !== 'text' &&
          VIEWS.map(([kind, icon, label]) => (
            <IconButton
              key={kind}
              icon={icon}
              label={t(label)}
              aria-pressed={view === kind}
              color={view === kind ? 'primary' : 'textSecondary'}
              onPress={() => setView(kind)}
            />
          ))}
      </View>
      {kept.length === 0 && (
        <EmptyState icon="images-outline" title={t('myProfile.emptyPostsFiltered')} />
      )}
      {view === 'grid' && filter !== 'text' ? (
        <PostsGrid posts={kept} onOpenPhotos={openPhotosOf} />
      ) : (
        kept.map((post) => <PostRow key={post.id} post={post} note={noteOf?.(post)} />)
      )}
      <PhotoViewer
        visible={openAt !== null}
        photos={photos}
        initialIndex={openAt ?? 0}
        onClose={() => setOpenAt(null)}
      />
    </View>
  );
}

const VIEWS = [
  ['grid', 'grid-outline', 'myProfile.postsViewGrid'],
  ['list', 'list-outline', 'myProfile.postsViewList'],
] as const;

const FILTER_TEXTS = {
  photo: 'contentFilterPhoto',
  text: 'contentFilterText',
  all: 'contentFilterAll',
} as const;

const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  controls: { flexDirection: 'row', alignItems: 'center' },
  filters: { flex: 1 },
});
