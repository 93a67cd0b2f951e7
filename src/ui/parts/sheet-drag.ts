import { useEffect, useEffectEvent, useState } from 'react';
import { Animated, PanResponder } from 'react-native';
import { nativeDriver } from '../motion';
import { motion } from '../tokens';

const FAR = 80;
const FAST = 0.5;

/** Lets a sheet be pulled down by its top: far enough or with a flick, it closes. */
export function useSheetDrag(visible: boolean, onClose: () => void) {
  const [offset] = useState(() => new Animated.Value(0));
  const close = useEffectEvent(onClose);
  const [pan, setPan] = useState<ReturnType<typeof PanResponder.create>>();

  useEffect(() => {
    if (!visible) return;
    offset.setValue(0);
    const goBack = () =>
      Animated.timing(offset, {
        toValue: 0,
        duration: motion.fast,
        useNativeDriver: nativeDriver,
      }).start();
    setPan(
      PanResponder.create({
        onMoveShouldSetPanResponder: (_, { dx, dy }) => dy > 4 && dy > Math.abs(dx),
        onPanResponderMove: (_, { dy }) => offset.setValue(Math.max(0, dy)),
        onPanResponderRelease: (_, { dy, vy }) => (dy > FAR || vy > FAST ? close() : goBack()),
        onPanResponderTerminate: goBack,
      }),
    );
  }, [visible, offset]);

  return { offset, handlers: pan?.panHandlers };
}
