import { Image, type ImageProps } from 'expo-image';

export interface CachedImageProps extends Omit<ImageProps, 'contentFit' | 'cachePolicy'> {
  resizeMode?: 'cover' | 'contain';
}

/** The one way to show a picture: it is kept in memory and on the device. Decorative unless named. */
export function CachedImage({
  resizeMode = 'cover',
  accessibilityLabel = '',
  ...image
}: CachedImageProps) {
  return (
    <Image
      transition={150}
      {...image}
      accessibilityLabel={accessibilityLabel}
      contentFit={resizeMode}
      cachePolicy="memory-disk"
    />
  );
}

/**
 * Loads pictures ahead of their display, one after the other: together they would hold up the ones on
 * the screen. Takes addresses as they are loaded, not stored values.
 */
export async function prefetchImages(addresses: readonly (string | null | undefined)[]) {
  for (const address of addresses) {
    if (address && /^https?:\/\//.test(address)) {
      await Image.prefetch(address, 'memory-disk').catch(() => false);
    }
  }
}
