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

/** Whether the device is set to reduced motion. */
export const useReducedMotion = () => useSyncExternalStore(subscribe, () => reduced);

/** For `Animated`'s `useNativeDriver`: the browser has none. */
export const nativeDriver = Platform.OS !== 'web';

/** Animates from 0 to 1 when something appears and back when it goes; `mounted` until that has ended. */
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
