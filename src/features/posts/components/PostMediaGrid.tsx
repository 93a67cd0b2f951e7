/*
 * Lays out a post's photos in one of several fixed arrangements chosen by their number: one,
 * three, or rows of two. The local `photo` helper builds each picture, and the branches differ
 * just in the frame they hand it. Sizes come from aspect ratios and flex, not from loaded images.
 */
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { ModeratedImage } from '#/ui/ModeratedImage';
import { resolveStoredImageUrl } from '#/ui/media/stored-media';
import { onDark } from '#/ui/palette';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius } from '#/ui/tokens';
import { previewRatio } from '../photo-ratio';
import type { PostMedia } from '../posts';

/**
 * Both the number of tiles and the threshold for the second row.
 */
const SHOWN = 4;

/** The photos of a post, at most four of them. Its height is known before any photo has come. */
export function PostMediaGrid({
  media,
  onPressPhoto,
  fallbackAccessibilityLabel,
}: {
  media: readonly PostMedia[];
  onPressPhoto: (index: number) => void;
  fallbackAccessibilityLabel: string;
}) {
  const colors = useColors();
  // The index must lie within `media`, as the `!` skips the check. It is the position in the whole
  // list, which is also what onPressPhoto receives. An empty alt_text counts as missing, hence
  // `||`.
  const photo = (index: number, frame: ViewStyle) => {
    const { url, alt_text, moderation_action } = media[index]!;
    return (
      <ModeratedImage
        uri={resolveStoredImageUrl(url)}
        actions={moderation_action ?? undefined}
        accessibilityLabel={alt_text || fallbackAccessibilityLabel}
        onPress={() => onPressPhoto(index)}
        style={[{ backgroundColor: colors.border }, frame]}
      />
    );
  };

  if (media.length === 0) return null;
  if (media.length === 1) {
    const { width, height } = media[0]!;
    return (
      <View style={styles.block}>{photo(0, { aspectRatio: previewRatio(width, height) })}</View>
    );
  }
  // The two stacked squares set the height and the first photo stretches to it. At a width of 302
  // with a gap of 2, both columns are 150 wide and the row is 302 high.
  if (media.length === 3) {
    return (
      <View style={[styles.block, styles.row]}>
        {photo(0, styles.tall)}
        <View style={styles.column}>
          {photo(1, styles.square)}
          {photo(2, styles.square)}
        </View>
      </View>
    );
  }
  // Two photos give -2 and draw the first row alone; four give 0 and no label; seven give 3, so
  // the fourth tile reads "+3".
  const hidden = media.length - SHOWN;
  return (
    <View style={styles.block}>
      <View style={styles.row}>
        {photo(0, styles.tile)}
        {photo(1, styles.tile)}
      </View>
      {media.length >= SHOWN && (
        <View style={styles.row}>
          {photo(2, styles.tile)}
          <View style={styles.tile}>
            {photo(3, styles.square)}
            {hidden > 0 && (
              <View style={[styles.more, { backgroundColor: colors.overlay }]}>
                <Txt size="lg" weight="bold" style={{ color: onDark }}>
                  {`+${hidden}`}
                </Txt>
              </View>
            )}
          </View>
        </View>
      )}
    </View>
  );
}

const GAP = 2;

/**
 * `more` lets touches through, so pressing the count opens the fourth photo beneath it.
 */
const styles = StyleSheet.create({
  block: { gap: GAP, borderRadius: radius.md, overflow: 'hidden' },
  row: { flexDirection: 'row', gap: GAP },
  column: { flex: 1, gap: GAP },
  square: { aspectRatio: 1 },
  tile: { flex: 1, aspectRatio: 1 },
  tall: { flex: 1 },
  more: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
});
