import { type ReactElement, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { ChipRow } from '#/ui/ChipRow';
import { IconButton } from '#/ui/IconButton';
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

/** The posts of a person or Page, as tiles or rows. */
export function PostsSection<P extends AuthorPost>({
  posts,
  label,
  emptyText,
  renderRow = (post) => <PostRow key={post.id} post={post} />,
}: {
  posts: P[];
  label: string;
  emptyText: string;
  /** A row of the list, where it shows more than the post. */
  renderRow?: (post: P) => ReactElement;
}) {
  const { t } = useTranslation('pages');
  const [filter, setFilter] = useState<keyof typeof FILTERS>('photo');
  const [view, setView] = useState<'grid' | 'list'>('grid');
  if (posts.length === 0) return <EmptyState icon="images-outline" title={emptyText} />;
  const shown = posts.filter(FILTERS[filter]);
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
      {shown.length === 0 && (
        <EmptyState icon="images-outline" title={t('myProfile.emptyPostsFiltered')} />
      )}
      {view === 'grid' && filter !== 'text' ? (
        <PostsGrid posts={shown} label={label} />
      ) : (
        shown.map(renderRow)
      )}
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
