/*
 * Shows a label beside three dots that fade in and out in turn for as long as it is mounted. The
 * row is announced as a status by its label, and each dot runs its own endless loop, offset by its
 * place.
 */
import { useEffect, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { nativeDriver } from '#/ui/motion';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';

const STAGGER_MS = 160;

/** Three dots that pulse one after the other, beside what is being done. */
export function TypingIndicator({ label }: { label: string }) {
  return (
    <View accessible role="status" aria-label={label} aria-live="polite" style={styles.row}>
      <Dot place={0} />
      <Dot place={1} />
      <Dot place={2} />
      <Txt size="sm" color="textSecondary" style={styles.label}>
        {label}
      </Txt>
    </View>
  );
}

function Dot({ place }: { place: number }) {
  const colors = useColors();
  // Made once and kept across renders, so a new render doesn't restart the fade.
  const [opacity] = useState(() => new Animated.Value(0.3));
  useEffect(() => {
    const fade = (toValue: number) =>
      Animated.timing(opacity, {
        toValue,
        duration: 2 * STAGGER_MS,
        useNativeDriver: nativeDriver,
      });
    // The waits before and after add up to 320 ms for each dot, so every loop lasts 960 ms and the
    // dots stay 160 ms apart.
    const pulse = Animated.loop(
      Animated.sequence([
        Animated.delay(place * STAGGER_MS),
        fade(1),
        fade(0.3),
        Animated.delay((2 - place) * STAGGER_MS),
      ]),
    );
    pulse.start();
    return () => pulse.stop();
  }, [opacity, place]);
  return <Animated.View style={[styles.dot, { backgroundColor: colors.primary, opacity }]} />;
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs, minHeight: 24 },
  dot: { width: 7, height: 7, borderRadius: radius.full },
  label: { marginLeft: spacing.xs, fontStyle: 'italic' },
});
