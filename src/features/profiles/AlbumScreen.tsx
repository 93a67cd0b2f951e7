import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { pageQuery } from '#/features/pages/page';
import { CachedImage } from '#/ui/CachedImage';
import { Icon } from '#/ui/Icon';
import { Loaded } from '#/ui/Loaded';
import { resolveImageUrl } from '#/ui/media/stored-media';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import { authorPostsQuery } from './author-posts';
import { PostsGrid } from './components/PostsGrid';
import type { PhotoKind } from './photos/former-photos';
import { OwnerPhotos, type OwnerPhotosProps } from './photos/OwnerPhotos';
import { profileQuery } from './profile';

const SHOWN_POSTS = 60;

/** The photos of an account or Page: its own, present and former, and those of its latest posts. */
export function AlbumScreen() {
  const { t } = useTranslation('pages');
  const { id = '', type } = useLocalSearchParams<{ id: string; type?: string }>();
  return (
    <Screen title={t('album.title')} onBack={() => goBackOr('/(app)/(feed)')}>
      {type === 'page' ? (
        <PageAlbum key={id} pageId={id} />
      ) : (
        <AccountAlbum key={id} accountId={id} />
      )}
    </Screen>
  );
}

const NO_PHOTOS = { avatar_url: null, cover_url: null };

function PageAlbum({ pageId }: { pageId: string }) {
  const query = useQuery(pageQuery(pageId));
  return (
    <Loaded query={query}>
      {(page) => <Album owner={{ authorPageId: pageId }} photos={page ?? NO_PHOTOS} />}
    </Loaded>
  );
}

function AccountAlbum({ accountId }: { accountId: string }) {
  const query = useQuery(profileQuery(accountId));
  return (
    <Loaded query={query}>
      {(person) => <Album owner={{ authorAccountId: accountId }} photos={person ?? NO_PHOTOS} />}
    </Loaded>
  );
}

function Album({ owner, photos }: Omit<OwnerPhotosProps, 'onChoose'>) {
  const { t } = useTranslation('pages');
  const [open, setOpen] = useState<PhotoKind | null>(null);
  const posts = useQuery(authorPostsQuery(owner, SHOWN_POSTS));
  return (
    <>
      <View style={styles.own}>
        <CurrentPhoto kind="avatar" photo={photos.avatar_url} onPress={() => setOpen('avatar')} />
        <CurrentPhoto kind="cover" photo={photos.cover_url} onPress={() => setOpen('cover')} />
      </View>
      <OwnerPhotos owner={owner} photos={photos} kind={open} onClose={() => setOpen(null)} />
      <Txt heading={2} weight="semibold">
        {t('album.postsSection')}
      </Txt>
      <Loaded query={posts}>
        {(latest) => {
          const withPhotos = latest.filter(({ post_media }) => post_media.length > 0);
          return withPhotos.length === 0 ? (
            <EmptyState icon="images-outline" title={t('album.empty')} />
          ) : (
            <PostsGrid posts={withPhotos} label={t('album.postsSection')} />
          );
        }}
      </Loaded>
    </>
  );
}

function CurrentPhoto({
  kind,
  photo,
  onPress,
}: {
  kind: PhotoKind;
  photo: string | null;
  onPress: () => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('pages');
  const label = t(`album.${kind}Section`);
  const uri = resolveImageUrl(photo);
  return (
    <View style={kind === 'cover' && styles.coverBlock}>
      <Txt size="sm" color="textSecondary" aria-hidden>
        {label}
      </Txt>
      <Tap
        aria-label={label}
        onPress={onPress}
        style={[
          styles.photo,
          { backgroundColor: colors.surface, borderColor: colors.border },
          kind === 'avatar' && styles.avatar,
        ]}
      >
        {uri ? (
          <CachedImage source={{ uri }} style={StyleSheet.absoluteFill} />
        ) : (
          <Icon
            name={kind === 'avatar' ? 'person-outline' : 'image-outline'}
            size={iconSize.xl}
            color={colors.textSecondary}
          />
        )}
      </Tap>
    </View>
  );
}

const SIZE = 88;

const styles = StyleSheet.create({
  own: { flexDirection: 'row', gap: spacing.md },
  coverBlock: { flex: 1 },
  photo: {
    height: SIZE,
    marginTop: spacing.sm,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderWidth: 1,
    borderRadius: radius.lg,
  },
  avatar: { width: SIZE, borderRadius: radius.full },
});
