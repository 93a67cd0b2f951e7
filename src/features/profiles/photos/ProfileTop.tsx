import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { authorId } from '#/core/authors';
import { Avatar } from '#/ui/Avatar';
import { AvatarVerifiedBadge } from '#/ui/badges';
import { CachedImage } from '#/ui/CachedImage';
import { resolveImageUrl } from '#/ui/media/stored-media';
import { Tap } from '#/ui/Tap';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import type { PhotoKind } from './former-photos';
import { OwnerPhotos, type OwnerPhotosProps } from './OwnerPhotos';

/** The cover of a person or Page, and the avatar over its edge. Pressed, they show as photos. */
export function ProfileTop({
  name,
  isVerified,
  currentOnly = false,
  children,
  ...owned
}: OwnerPhotosProps & {
  name: string;
  isVerified: boolean;
  /** Opens nothing where only former photos are left. */
  currentOnly?: boolean;
  /** At the end of the avatar's row. */
  children?: ReactNode;
}) {
  const colors = useColors();
  const { t } = useTranslation('pages');
  const [open, setOpen] = useState<PhotoKind | null>(null);
  const { avatar_url, cover_url } = owned.photos;
  const cover = resolveImageUrl(cover_url);
  return (
    <View>
      <Tap
        aria-label={t('manage.coverLabel')}
        disabled={currentOnly && !cover_url}
        onPress={() => setOpen('cover')}
        style={[profileTopStyles.cover, { backgroundColor: colors.primary }]}
      >
        {cover && <CachedImage source={{ uri: cover }} style={StyleSheet.absoluteFill} />}
      </Tap>
      <View style={styles.row}>
        <Tap
          aria-label={t('manage.avatarLabel')}
          disabled={currentOnly && !avatar_url}
          onPress={() => setOpen('avatar')}
          style={[profileTopStyles.ring, { backgroundColor: colors.background }]}
        >
          <Avatar uri={avatar_url} name={name} seed={authorId(owned.owner)} size={88} />
          {isVerified && <AvatarVerifiedBadge avatarBoxSize={RING_SIZE} />}
        </Tap>
        {children}
      </View>
      <OwnerPhotos {...owned} kind={open} onClose={() => setOpen(null)} />
    </View>
  );
}

const RING_SIZE = 94;

export const profileTopStyles = StyleSheet.create({
  cover: { height: 220, overflow: 'hidden' },
  ring: {
    width: RING_SIZE,
    height: RING_SIZE,
    marginTop: -44,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
  },
});

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'flex-end',
    justifyContent: 'space-between',
    paddingHorizontal: spacing.md,
  },
});
