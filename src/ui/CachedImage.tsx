import { Image, type ImageProps } from 'expo-image';
import { useState } from 'react';
import { type LayoutChangeEvent, PixelRatio } from 'react-native';
import { onPersonLeaves } from '#/core/sign-out';
import { isResizable, resizedImageUrl } from './media/stored-media';

export interface CachedImageProps
  extends Omit<ImageProps, 'source' | 'contentFit' | 'cachePolicy' | 'onLayout'> {
  source?: ImageProps['source'];
  resizeMode?: 'cover' | 'contain';
  /** Leaves nothing on the device: for papers and photos that staff look at. */
  inMemory?: boolean;
}

// Among them are photos of somebody's skin.
onPersonLeaves(() => {
  void Image.clearMemoryCache().catch(() => false);
  void Image.clearDiskCache().catch(() => false);
});

/**
 * The one way to show a picture: it is loaded in the size in which it is drawn, and kept in memory
 * and on the device. Decorative unless named.
 */
export function CachedImage({
  source,
  resizeMode = 'cover',
  inMemory = false,
  accessibilityLabel = '',
  ...image
}: CachedImageProps) {
  const [drawn, setDrawn] = useState(0);
  // A picture that is there already stays when its frame shrinks.
  const measure = ({ nativeEvent: { layout } }: LayoutChangeEvent) =>
    setDrawn((before) => Math.max(before, drawnWidth(layout, resizeMode)));
  return (
    <Image
      transition={150}
      {...image}
      source={inSize(source, drawn)}
      onLayout={measure}
      accessibilityLabel={accessibilityLabel}
      contentFit={resizeMode}
      cachePolicy={inMemory ? 'memory' : 'memory-disk'}
    />
  );
}

/** A picture that fills a tall frame is wider than what shows of it; most are up to 4:3. */
const drawnWidth = (frame: { width: number; height: number }, resizeMode: 'cover' | 'contain') =>
  Math.ceil(resizeMode === 'cover' ? Math.max(frame.width, frame.height * 0.75) : frame.width);

/** The source in the size of its frame; none until that is known. */
function inSize(source: ImageProps['source'], drawn: number): ImageProps['source'] {
  const uri = typeof source === 'string' ? source : addressOf(source);
  if (!uri || !isResizable(uri)) return source;
  return drawn > 0
    ? { uri: resizedImageUrl(uri, PixelRatio.getPixelSizeForLayoutSize(drawn)) }
    : null;
}

const addressOf = (source: ImageProps['source']) =>
  source && typeof source === 'object' && 'uri' in source ? source.uri : undefined;

export interface ImageAhead {
  /** As it is loaded, not a stored value. */
  address: string | undefined;
  /** The width at which it will be drawn. */
  width: number;
}

/**
 * Loads pictures ahead of their display, one after the other: together they would hold up the ones on
 * the screen.
 */
export async function prefetchImages(images: readonly ImageAhead[]) {
  for (const { address, width } of images) {
    if (address && /^https?:\/\//.test(address)) {
      const inSize = resizedImageUrl(address, PixelRatio.getPixelSizeForLayoutSize(width));
      await Image.prefetch(inSize, 'memory-disk').catch(() => false);
    }
  }
}
