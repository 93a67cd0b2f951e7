/*
 * Shows a sliding bar, a label that moves through the steps by timer, and an extra message once
 * the wait is long. The label advances when the interval adds a step or when the caller raises
 * `minStepIndex`, and it does not go back. The bar's motion is a separate endless loop that says
 * nothing about real progress.
 */
import { useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, View } from 'react-native';
import { nativeDriver, useReducedMotion } from './motion';
import { Txt } from './Txt';
import { useColors } from './theme';
import { radius, spacing } from './tokens';

/**
 * Share of the track's width that the sliding part covers.
 */
const SEGMENT = 0.35;
const SLIDE_MS = 1400;

interface Props {
  /** What is being done, in order. */
  steps: readonly string[];
  /** Raise it when a step is known to be reached: the label never stands before it. */
  minStepIndex?: number;
  stepIntervalMs?: number;
  longWaitThresholdMs?: number;
  longWaitMessage?: string;
}

/** Progress of a long task that can't be measured: the label changes with time. */
export function ScannerProgressBar({
  steps,
  minStepIndex = 0,
  stepIntervalMs = 4000,
  longWaitThresholdMs = 30_000,
  longWaitMessage,
}: Props) {
  const [reached, setReached] = useState(minStepIndex);
  const [isLong, setLong] = useState(false);
  // Set while rendering, so React renders again before the older label is shown; the condition is
  // then false, which ends the repeat.
  if (reached < minStepIndex) setReached(minStepIndex);

  const last = steps.length - 1;
  useEffect(() => {
    // With three steps the index goes 0, 1, 2 and stays at 2. The outer `max` keeps it from
    // falling back when `minStepIndex` lies beyond the last step.
    const timer = setInterval(
      () => setReached((index) => Math.max(index, Math.min(index + 1, last))),
      stepIntervalMs,
    );
    return () => clearInterval(timer);
  }, [last, stepIntervalMs]);
  useEffect(() => {
    const timer = setTimeout(() => setLong(true), longWaitThresholdMs);
    return () => clearTimeout(timer);
  }, [longWaitThresholdMs]);

  // Without steps, or with an index beyond them, the label is empty.
  const step = steps[reached] ?? '';
  return (
    <View style={styles.bar}>
      <SlidingTrack label={step} />
      <Txt size="sm" color="textSecondary" center aria-live="polite">
        {step}
      </Txt>
      {isLong && longWaitMessage && (
        <Txt size="xs" color="textSecondary" center style={styles.long}>
          {longWaitMessage}
        </Txt>
      )}
    </View>
  );
}

function SlidingTrack({ label }: { label: string }) {
  const colors = useColors();
  const isStill = useReducedMotion();
  // Zero until the first layout; the segment waits for it, as its size and path both come from
  // this width.
  const [width, setWidth] = useState(0);
  const [progress] = useState(() => new Animated.Value(0));
  useEffect(() => {
    if (isStill) return;
    const slide = Animated.timing(progress, {
      toValue: 1,
      duration: SLIDE_MS,
      easing: Easing.inOut(Easing.ease),
      useNativeDriver: nativeDriver,
    });
    const loop = Animated.loop(slide);
    loop.start();
    return () => loop.stop();
  }, [progress, isStill]);
  // On a track 200 wide the segment is 70 and slides from -70 to 200, both just out of sight, so
  // the restart of the loop does not show. With reduced motion it rests in the middle, at 65.
  const translateX = isStill
    ? (width * (1 - SEGMENT)) / 2
    : progress.interpolate({ inputRange: [0, 1], outputRange: [-SEGMENT * width, width] });
  return (
    <View
      role="progressbar"
      aria-label={label}
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      style={[styles.track, { backgroundColor: colors.border }]}
    >
      {width > 0 && (
        <Animated.View
          style={[
            styles.segment,
            {
              width: SEGMENT * width,
              backgroundColor: colors.primary,
              transform: [{ translateX }],
            },
          ]}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { gap: spacing.sm },
  track: { height: 6, borderRadius: radius.full, overflow: 'hidden' },
  segment: { height: 6, borderRadius: radius.full },
  long: { fontStyle: 'italic' },
});
