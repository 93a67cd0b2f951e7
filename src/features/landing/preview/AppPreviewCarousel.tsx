/*
 * Shows one slide at a time and moves through the list by itself, with a row of dots when there is
 * more than one. An effect runs the cycle: fade in, wait out the slide's stay, fade out, and only
 * then advance `position`, which renders the next slide and starts the effect again. The swap
 * therefore happens while the card is at opacity 0. A lone slide gets no timer; if it is a scene,
 * it loops instead.
 */
import { useEffect, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { CachedImage } from '#/ui/CachedImage';
import { nativeDriver } from '#/ui/motion';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import type { PreviewSlide } from './slides';

const STAY = 9000;
const FADE = 400;
const CARD = 360;
const DOT = 6;

/** With the dots and the room below them. */
export const carouselHeight = CARD + spacing.xs + DOT + spacing.sm;

/** Short silent previews of what the app does. Decoration: screen readers pass it over. */
export function AppPreviewCarousel({ slides }: { slides: readonly PreviewSlide[] }) {
  const colors = useColors();
  const [position, setPosition] = useState(0);
  const [opacity] = useState(() => new Animated.Value(1));
  // A shorter list may have taken the place of the one that was counted through.
  const current = position < slides.length ? position : 0;
  const slide = slides[current];
  const count = slides.length;
  const stay = slide?.durationMs ?? STAY;

  useEffect(() => {
    if (count < 2) return;
    const fade = (toValue: number) =>
      Animated.timing(opacity, { toValue, duration: FADE, useNativeDriver: nativeDriver });
    fade(1).start();
    // The stay counts from the start of the fade in: a slide of 8600 ms begins to fade out at 8600
    // and gives way at about 9000.
    const timer = setTimeout(() => {
      // `finished` is false when the cleanup stops the fade, so an interrupted fade does not
      // advance the list. With two slides, index 1 leads back to (1 + 1) % 2 = 0.
      fade(0).start(({ finished }) => finished && setPosition((current + 1) % count));
    }, stay);
    return () => {
      clearTimeout(timer);
      opacity.stopAnimation();
    };
  }, [current, count, stay, opacity]);

  // An empty list ends here, after the hooks, since they must run in the same order at every
  // render.
  if (!slide) return null;
  return (
    <View aria-hidden style={styles.carousel}>
      <Animated.View
        style={[
          styles.card,
          { opacity, backgroundColor: colors.background, borderColor: colors.background },
        ]}
      >
        {slide.kind === 'scene' ? (
          <View style={styles.scene}>
            <slide.Scene key={slide.id} active loop={count === 1} {...slide.sceneProps} />
          </View>
        ) : (
          <CachedImage source={slide.source} style={StyleSheet.absoluteFill} />
        )}
      </Animated.View>
      {count > 1 && (
        <View style={styles.dots}>
          {slides.map(({ id }, index) => (
            <View
              key={id}
              style={[
                styles.dot,
                { backgroundColor: index === current ? colors.primary : colors.border },
              ]}
            />
          ))}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  carousel: {
    width: '100%',
    alignItems: 'center',
    marginBottom: spacing.sm,
    pointerEvents: 'none',
  },
  card: {
    width: '100%',
    height: CARD,
    borderRadius: radius.lg,
    borderWidth: 1,
    overflow: 'hidden',
  },
  // The scenes are composed for a phone's width.
  scene: { flex: 1, width: '100%', maxWidth: 440, alignSelf: 'center' },
  dots: { flexDirection: 'row', gap: spacing.xs, marginTop: spacing.sm },
  dot: { width: DOT, height: DOT, borderRadius: radius.full },
});
