/*
 * Plays an entrance once on mount: a single animated value runs from 0 to 1 and drives both
 * opacity and vertical offset.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { Animated, type StyleProp, type ViewStyle } from 'react-native';
import { nativeDriver } from './motion';
import { motion } from './tokens';

/** Fades its children in as they come, while they rise to their place. */
export function Appear({
  duration = motion.normal,
  rise = 8,
  style,
  children,
}: {
  duration?: number;
  /** From how far below. */
  rise?: number;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}) {
  // Created once and kept across renders, so a parent that renders again doesn't restart the fade.
  const [progress] = useState(() => new Animated.Value(0));
  useEffect(() => {
    const animation = Animated.timing(progress, {
      toValue: 1,
      duration,
      useNativeDriver: nativeDriver,
    });
    animation.start();
    return () => animation.stop();
  }, [progress, duration]);
  // With a rise of 8, a progress of 0.25 leaves the children 6 below their place.
  const translateY = progress.interpolate({ inputRange: [0, 1], outputRange: [rise, 0] });
  return (
    <Animated.View style={[style, { opacity: progress, transform: [{ translateY }] }]}>
      {children}
    </Animated.View>
  );
}
