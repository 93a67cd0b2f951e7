/*
 * Shows the photos of a product in a square pager, with a counter and, for wide pointer screens,
 * arrows. The index can change in two ways: by scrolling, which derives it from the offset, and by
 * an arrow, which sets it and then scrolls to match. Both use the same side length, which must
 * also be the width of each photo.
 */
import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Icon } from '#/ui/Icon';
import { ModeratedImage } from '#/ui/ModeratedImage';
import { resolveStoredImageUrl } from '#/ui/media/stored-media';
import { onDark } from '#/ui/palette';
import { RailArrowOverlay, useIsWideWebPointer } from '#/ui/rail';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing, webContentMaxWidth } from '#/ui/tokens';
import type { Product } from '../../products';

/** The side of the photos: a low, wide window still shows the name and price below. */
export function usePhotoSize() {
  const window = useWindowDimensions();
  // At most the window, the content width and 60 % of the height, though the height never pushes
  // it below 300. A window of 1280 by 720 allows 432; one 400 high would give 240 and gets 300; on
  // a phone of 390 by 844 the height allows 506, so the width decides.
  return Math.min(window.width, webContentMaxWidth, Math.max(300, Math.floor(window.height * 0.6)));
}

/** The photos of a product, one at a time, as squares. */
export function PhotoPager({ photos }: { photos: Product['product_media'] }) {
  const colors = useColors();
  // Needed for the arrows, which move the ScrollView by command.
  const pager = useRef<ScrollView>(null);
  const [index, setIndex] = useState(0);
  const isWide = useIsWideWebPointer();
  // Also the unit of the offsets. Paging snaps by the width of the ScrollView, so photos of
  // another width would come to rest between two pages.
  const width = usePhotoSize();
  // Sets the index first, so the counter answers before the animation has run. With a side of 390,
  // photo 2 counted from 0 is at 780. It does not check its bounds; these come from `canLeft` and
  // `canRight` below.
  const step = (next: number) => {
    setIndex(next);
    pager.current?.scrollTo({ x: next * width, animated: true });
  };
  // Rounding changes the counter halfway between two photos: with a side of 400, an offset of 190
  // is still photo 0 and 210 is photo 1. Without photos an icon fills the square, so the content
  // below keeps its place, and the counter needs at least two.
  return (
    <View style={[styles.pager, { width, height: width, backgroundColor: colors.surface }]}>
      <ScrollView
        ref={pager}
        horizontal
        pagingEnabled
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={32}
        onScroll={({ nativeEvent }) => setIndex(Math.round(nativeEvent.contentOffset.x / width))}
      >
        {photos.map(({ id, url, moderation_action }) => (
          <ModeratedImage
            key={id}
            uri={resolveStoredImageUrl(url)}
            actions={moderation_action}
            style={{ width, height: width }}
          />
        ))}
      </ScrollView>
      {photos.length === 0 && (
        <View style={[StyleSheet.absoluteFill, styles.none]}>
          <Icon name="image-outline" size={64} color={colors.border} />
        </View>
      )}
      {photos.length > 1 && (
        <View style={[styles.place, { backgroundColor: colors.overlay }]}>
          <Txt size="xs" weight="semibold" style={styles.onPhoto}>
            {`${index + 1}/${photos.length}`}
          </Txt>
        </View>
      )}
      <RailArrowOverlay
        visible={isWide}
        canLeft={index > 0}
        canRight={index < photos.length - 1}
        onLeft={() => step(index - 1)}
        onRight={() => step(index + 1)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  pager: { alignSelf: 'center' },
  none: { alignItems: 'center', justifyContent: 'center' },
  place: {
    position: 'absolute',
    right: spacing.md,
    bottom: spacing.md,
    paddingHorizontal: spacing.sm,
    paddingVertical: 2,
    borderRadius: radius.full,
  },
  onPhoto: { color: onDark },
});
