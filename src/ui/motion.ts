import { useEffect, useState, useSyncExternalStore } from 'react';
import { AccessibilityInfo, Animated, Easing, Platform } from 'react-native';
import { motion } from './tokens';

let reduced = false;
const listeners = new Set<() => void>();

function setReduced(value: boolean) {
  reduced = value;
  for (const listener of listeners) listener();
}
AccessibilityInfo.isReduceMotionEnabled().then(setReduced, () => {});
AccessibilityInfo.addEventListener('reduceMotionChanged', setReduced);

function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

/** Whether this person asked their device for less movement. */
export const useReducedMotion = () => useSyncExternalStore(subscribe, () => reduced);

/** For `Animated`'s `useNativeDriver`: the browser has none. */
export const nativeDriver = Platform.OS !== 'web';

/** Runs from 0 to 1 as something appears and back as it goes; `mounted` until it has gone. */
export function usePresence(visible: boolean) {
  const [progress] = useState(() => new Animated.Value(0));
  const [mounted, setMounted] = useState(visible);
  if (visible && !mounted) setMounted(true);

  useEffect(() => {
    const animation = Animated.timing(progress, {
      toValue: visible ? 1 : 0,
      duration: reduced ? 0 : visible ? motion.normal : motion.fast,
      easing: visible ? Easing.out(Easing.cubic) : Easing.in(Easing.quad),
      useNativeDriver: nativeDriver,
    });
    animation.start(({ finished }) => {
      if (finished && !visible) setMounted(false);
    });
    return () => animation.stop();
  }, [visible, progress]);

  return { mounted, progress };
}
