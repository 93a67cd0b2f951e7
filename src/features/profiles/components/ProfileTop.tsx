/*
 * Draws a cover band and, over its lower edge, a row with the avatar in a ring and whatever the
 * caller adds at the end. The pictures and styles are built once and then placed either in plain
 * views or, when onOpenPhotos is given, in buttons that report which picture was pressed. Both
 * variants therefore look alike.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Avatar } from '#/ui/Avatar';
import { AvatarVerifiedBadge } from '#/ui/badges';
import { CachedImage } from '#/ui/CachedImage';
import { resolveImageUrl } from '#/ui/media/stored-media';
import { Tap } from '#/ui/Tap';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';

/** The cover of a person or Page, and the avatar over its edge. */
export function ProfileTop({
  name,
  seed,
  avatarUrl,
  coverUrl,
  isVerified,
  onOpenPhotos,
  children,
}: {
  name: string;
  seed: string;
  avatarUrl: string | null;
  coverUrl: string | null;
  isVerified: boolean;
  /** Makes the two pictures buttons. */
  onOpenPhotos?: (kind: 'avatar' | 'cover') => void;
  /** At the end of the avatar's row. */
  children?: ReactNode;
}) {
  const colors = useColors();
  const { t } = useTranslation('pages');
  const cover = resolveImageUrl(coverUrl);
  const avatar = (
    <>
      <Avatar uri={avatarUrl} name={name} seed={seed} size={88} />
      {isVerified && <AvatarVerifiedBadge avatarBoxSize={RING_SIZE} />}
    </>
  );
  const ring = [styles.ring, { backgroundColor: colors.background }];
  // The picture fills the band without taking part in its layout, so the band keeps its height
  // with or without a cover. When there is no address, the primary colour behind it is all that
  // shows.
  const coverPicture = cover && (
    <CachedImage source={{ uri: cover }} style={StyleSheet.absoluteFill} />
  );
  const band = [styles.cover, { backgroundColor: colors.primary }];
  return (
    <View>
      {onOpenPhotos ? (
        <Tap aria-label={t('manage.coverLabel')} onPress={() => onOpenPhotos('cover')} style={band}>
          {coverPicture}
        </Tap>
      ) : (
        <View style={band}>{coverPicture}</View>
      )}
      <View style={styles.row}>
        {onOpenPhotos ? (
          <Tap
            aria-label={t('manage.avatarLabel')}
            onPress={() => onOpenPhotos('avatar')}
            style={ring}
          >
            {avatar}
          </Tap>
        ) : (
          <View style={ring}>{avatar}</View>
        )}
        {children}
      </View>
    </View>
  );
}

/**
 * Leaves a rim of 3 around the avatar: (94 - 88) / 2. It has to stand above the styles, which read
 * it as soon as the module loads.
 */
const RING_SIZE = 94;

/**
 * The negative margin lifts the ring 44, half of the avatar's 88, over the cover, and the other 50
 * of its 94 hang below. The row comes after the band in the tree, so the ring is painted on top of
 * it.
 */
const styles = StyleSheet.create({
  cover: { height: 220, overflow: 'hidden' },
  row: {
    flexDirection: 'row',
    alignItems: 'flex-end',
    justifyContent: 'space-between',
    paddingHorizontal: spacing.md,
  },
  ring: {
    width: RING_SIZE,
    height: RING_SIZE,
    marginTop: -44,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
