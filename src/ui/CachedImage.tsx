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

/** Loads pictures ahead of their display. Takes addresses as they are loaded, not stored values. */
export function prefetchImages(addresses: readonly (string | null | undefined)[]) {
  const loadable = addresses.filter((address) => /^https?:\/\//.test(address ?? '')) as string[];
  if (loadable.length > 0) Image.prefetch(loadable, 'memory-disk').catch(() => {});
}
