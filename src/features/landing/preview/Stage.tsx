/*
 * Plays tracks through React Native's `Animated`; web builds resolve the `.web` twin in its place.
 * `Stage` hands its clock down by context, and an `Actor` turns that one value into styles by
 * interpolating its tracks.
 */
import { createContext, useContext, useEffect, useState } from 'react';
import { Animated, Easing } from 'react-native';
import { useReducedMotion } from '#/ui/motion';
import type { ActorProps, StageProps } from './stage-props';
import type { Track } from './track';

const Clock = createContext(new Animated.Value(0));

/** Plays a scripted scene: one clock, run by the native driver, moves every `Actor` in it. */
export function Stage({ period, loop, still, children }: StageProps) {
  const reduced = useReducedMotion();
  const [clock] = useState(() => new Animated.Value(0));

  useEffect(() => {
    clock.setValue(reduced ? still : 0);
    if (reduced) return;
    // Running linearly from 0 to `period` in `period` milliseconds, the clock's value is the
    // elapsed time and can be held against track times directly.
    const play = Animated.timing(clock, {
      toValue: period,
      duration: period,
      easing: Easing.linear,
      useNativeDriver: true,
    });
    const show = loop ? Animated.loop(play) : play;
    show.start();
    return () => show.stop();
  }, [clock, period, loop, still, reduced]);

  return <Clock value={clock}>{children}</Clock>;
}

export function Actor({
  opacity,
  scale,
  scaleX,
  translateX,
  translateY,
  rotate,
  style,
  children,
}: ActorProps) {
  const clock = useContext(Clock);
  // Clamping holds the last value once a track has ended. `interpolate` needs at least two
  // moments, so a track must have at least one move.
  const follow = ({ times, values }: Track) =>
    clock.interpolate({ inputRange: times, outputRange: values, extrapolate: 'clamp' });
  const turn = ({ times, values }: Track) =>
    clock.interpolate({
      inputRange: times,
      outputRange: values.map((degrees) => `${degrees}deg`),
      extrapolate: 'clamp',
    });
  // Translations come first in the transform, so that rotation and scale do not alter the distance
  // moved.
  return (
    <Animated.View
      style={[
        style,
        opacity && { opacity: follow(opacity) },
        {
          transform: [
            ...(translateX ? [{ translateX: follow(translateX) }] : []),
            ...(translateY ? [{ translateY: follow(translateY) }] : []),
            ...(rotate ? [{ rotate: turn(rotate) }] : []),
            ...(scale ? [{ scale: follow(scale) }] : []),
            ...(scaleX ? [{ scaleX: follow(scaleX) }] : []),
          ],
        },
      ]}
    >
      {children}
    </Animated.View>
  );
}
